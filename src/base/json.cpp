#include "base/json.h"

#include <algorithm>
#include <iterator>
#include <numeric>
#include <span>
#include <stdexcept>
#include <tuple>
#include <utility>

namespace base {

namespace {

constexpr std::size_t deepestRead = 100;
// More, so that everything that was read can be written inside something else.
constexpr std::size_t deepestWritten = 200;

// Builds the document from the parser's steps: finished values wait on a stack until the object or list around them
// ends and takes them all at once. So nothing is copied as containers grow, and long objects take no longer than
// their size (the library would look for each name among all before it).
class Builder final : public Json::json_sax_t {
 public:
  Json document;
  std::string message;

  bool null() override { return Add(nullptr); }
  bool boolean(bool value) override { return Add(value); }
  bool number_integer(int64_t value) override { return Add(value); }
  bool number_unsigned(uint64_t value) override { return Add(value); }
  bool number_float(double value, const std::string&) override { return Add(value); }
  bool string(std::string& value) override { return Add(std::move(value)); }
  bool binary(Json::binary_t&) override { return false; }
  bool key(std::string& name) override {
    names_.push_back(std::move(name));
    return true;
  }
  bool start_object(std::size_t) override { return Open(); }
  bool start_array(std::size_t) override { return Open(); }

  bool end_object() override {
    const auto values = LastOpened();
    const auto names = std::span(names_).last(values.size());
    DropRepeated(names, values);
    Json object = Json::object();
    auto& list = object.get_ref<Json::object_t&>();
    list.reserve(values.size());
    for (std::size_t i = 0; i < values.size(); ++i) {
      if (!values[i].is_discarded()) list.emplace_back(std::move(names[i]), std::move(values[i]));
    }
    names_.resize(names_.size() - names.size());
    return Close(std::move(object));
  }

  bool end_array() override {
    const auto values = LastOpened();
    Json array = Json::array();
    array.get_ref<Json::array_t&>().assign(std::move_iterator(values.begin()), std::move_iterator(values.end()));
    return Close(std::move(array));
  }

  bool parse_error(std::size_t, const std::string&, const Json::exception& error) override {
    message = error.what();
    message.erase(0, message.find("] ") + 2);
    return false;
  }

 private:
  bool Add(Json value) {
    if (opened_.empty()) {
      document = std::move(value);
    } else {
      values_.push_back(std::move(value));
    }
    return true;
  }

  bool Open() {
    if (opened_.size() == deepestRead) {
      message = "more than " + std::to_string(deepestRead) + " levels of nesting";
      return false;
    }
    opened_.push_back(values_.size());
    return true;
  }

  std::span<Json> LastOpened() { return std::span(values_).subspan(opened_.back()); }

  bool Close(Json value) {
    values_.resize(opened_.back());
    opened_.pop_back();
    return Add(std::move(value));
  }

  // Of members with one name the last value holds, in the place of the first.
  static void DropRepeated(std::span<const std::string> names, std::span<Json> values) {
    std::vector<std::size_t> byName(names.size());
    std::iota(byName.begin(), byName.end(), std::size_t{});
    std::ranges::sort(byName,
                      [names](std::size_t a, std::size_t b) { return std::tie(names[a], a) < std::tie(names[b], b); });
    for (std::size_t i = byName.size(); i-- > 1;) {
      if (names[byName[i - 1]] != names[byName[i]]) continue;
      values[byName[i - 1]] = std::exchange(values[byName[i]], Json::value_t::discarded);
    }
  }

  std::vector<Json> values_;
  std::vector<std::string> names_;   // of the members of all open objects
  std::vector<std::size_t> opened_;  // where the values of each begin
};

bool IsWithin(const Json& json, std::size_t levels) {
  if (!json.is_structured() || json.empty()) return true;
  return levels > 0 && std::ranges::all_of(json, [=](const Json& part) { return IsWithin(part, levels - 1); });
}

}  // namespace

Reading<Json> ParseJson(std::string_view text) {
  Builder builder;
  if (Json::sax_parse(text, &builder)) return {std::move(builder.document), {}};
  return {nullptr, {{"", builder.message}}};
}

std::string WriteJson(const Json& json, bool indented) {
  if (!IsWithin(json, deepestWritten)) throw std::length_error("a document is nested too deeply for JSON");
  return json.dump(indented ? 2 : -1, ' ', false, Json::error_handler_t::replace);
}

const Json* FindPart(const Json& document, std::string_view path) {
  const Json* part = &document;
  while (!path.empty()) {
    const std::string name(path.substr(0, path.find('.')));
    path.remove_prefix(std::min(name.size() + 1, path.size()));
    const auto found = part->find(name);
    if (found == part->end()) return nullptr;
    part = &*found;
  }
  return part;
}

}  // namespace base
