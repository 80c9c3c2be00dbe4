#include "base/record_json.h"

#include <algorithm>
#include <boost/algorithm/string/predicate.hpp>
#include <cctype>
#include <charconv>
#include <cmath>
#include <limits>
#include <stdexcept>
#include <utility>

#include "base/date_time.h"
#include "base/decimal.h"
#include "base/json.h"
#include "base/number_in.h"

namespace base {

namespace {

constexpr int deepestRecord = 200;
constexpr std::size_t mostProblems = 100;
constexpr std::size_t longestList = 100'000;  // a record takes far more memory than the "{}" from which it may be read

// What the document shows for plain values …
template <class T>
const T& Shown(const T& value) {
  return value;
}
std::string Shown(char letter) { return std::string(1, letter); }
std::string Shown(const DateTime& date) { return date.ToText(); }
double Shown(const Decimal& number) { return number.ToDouble(); }
const Json& Shown(const Extension& extension) { return extension.members; }
// The double nearest to the float's own shortest text: that is what the document shows again.
double Shown(float number) {
  char text[32];
  const auto end = std::to_chars(text, text + sizeof text, number).ptr;
  double shown = number;
  std::from_chars(text, end, shown);
  return shown;
}

// … and how they are read.
void ReadPlain(char& letter, const Json& json, JsonReader& reader) {
  const auto* text = json.get_ptr<const std::string*>();
  if (!text || text->size() != 1) return reader.FailExpecting("a single letter", json);
  letter = text->front();
}

template <std::integral T>
std::optional<T> IntegerIn(const Json& json) {
  const auto fitting = [](auto number) { return std::in_range<T>(number) ? std::optional<T>(number) : std::nullopt; };
  if (json.is_string()) return NumberIn<T>(json.get_ref<const std::string&>());
  if (json.is_number_unsigned()) return fitting(json.get<uint64_t>());
  if (json.is_number_integer()) return fitting(json.get<int64_t>());
  if (json.is_number_float()) {
    const double number = json.get<double>();
    if (number == std::trunc(number) && std::abs(number) < 0x1p63) return fitting(static_cast<int64_t>(number));
  }
  return std::nullopt;
}

std::optional<bool> FlagIn(const Json& json) {
  if (json.is_boolean()) return json.get<bool>();
  if (const auto number = IntegerIn<int64_t>(json)) return *number != 0;
  const auto* text = json.get_ptr<const std::string*>();
  if (text && boost::iequals(*text, "true")) return true;
  if (text && boost::iequals(*text, "false")) return false;
  return std::nullopt;
}

void ReadPlain(bool& value, const Json& json, JsonReader& reader) {
  const auto flag = FlagIn(json);
  if (!flag) return reader.FailExpecting("true or false", json);
  value = *flag;
}

template <std::integral T>
void ReadPlain(T& value, const Json& json, JsonReader& reader) {
  if (const auto number = IntegerIn<T>(json)) {
    value = *number;
  } else {
    const std::string kind = std::is_signed_v<T> ? "an integer of " : "a positive integer of ";
    reader.FailExpecting(kind + std::to_string(8 * sizeof(T)) + " bits", json);
  }
}

void ReadPlain(double& value, const Json& json, JsonReader& reader) {
  const auto number = json.is_string()   ? NumberIn<double>(json.get_ref<const std::string&>())
                      : json.is_number() ? std::optional(json.get<double>())
                                         : std::nullopt;
  if (!number) return reader.FailExpecting("a number", json);
  value = *number;
}

void ReadPlain(float& value, const Json& json, JsonReader& reader) {
  double number{};
  if (!reader.Read(number, json)) return;
  if (std::abs(number) > std::numeric_limits<float>::max()) return reader.FailExpecting("a number of 32 bits", json);
  value = static_cast<float>(number);
}

void ReadPlain(std::string& text, const Json& json, JsonReader& reader) {
  if (json.is_string()) {
    text = json.get_ref<const std::string&>();
  } else if (json.is_number()) {
    text = WriteJson(json);
  } else {
    reader.FailExpecting("a text", json);
  }
}

void ReadPlain(Json& document, const Json& json, JsonReader&) { document = json; }

void ReadPlain(Extension& extension, const Json& json, JsonReader& reader) {
  if (!json.is_object()) return reader.FailExpecting("an object", json);
  extension.members = json;
}

void ReadPlain(DateTime& date, const Json& json, JsonReader& reader) {
  const auto read = json.is_string() ? DateTime::Parse(json.get_ref<const std::string&>()) : std::nullopt;
  if (!read) return reader.FailExpecting("a date", json);
  date = *read;
}

std::optional<Decimal> DecimalIn(const Json& json) {
  if (json.is_string()) return Decimal::Parse(json.get_ref<const std::string&>());
  if (json.is_number_integer()) return Decimal::Parse(WriteJson(json));
  constexpr double most = 1e20;
  if (json.is_number_float() && std::abs(json.get<double>()) < most) return Decimal::FromDouble(json.get<double>());
  return std::nullopt;
}

void ReadPlain(Decimal& value, const Json& json, JsonReader& reader) {
  const auto number = DecimalIn(json);
  if (!number) return reader.FailExpecting("a decimal number", json);
  value = *number;
}

// Words are told apart by upper-case letters and blanks; digits stay with the letters before them, and a run of
// capitals is one word (ABCValue is abc_value). Leading underscores go.
std::string SnakeCase(std::string_view name) {
  enum { Start, Lower, Upper, NewWord } state = Start;
  std::string snake;
  for (std::size_t i = 0; i < name.size(); ++i) {
    const char c = name[i];
    const auto isUpper = [](char letter) { return letter >= 'A' && letter <= 'Z'; };
    if (c == ' ') {
      if (state != Start) state = NewWord;
    } else if (isUpper(c)) {
      const bool endsCapitals = state == Upper && i + 1 < name.size() && !isUpper(name[i + 1]) && name[i + 1] != '_';
      if (state == Lower || state == NewWord || endsCapitals) snake += '_';
      snake += static_cast<char>(c - 'A' + 'a');
      state = Upper;
    } else if (c == '_') {
      snake += '_';
      state = Start;
    } else {
      if (state == NewWord) snake += '_';
      snake += c;
      state = Lower;
    }
  }
  return snake.substr(std::min(snake.find_first_not_of('_'), snake.size()));
}

}  // namespace

template <forms::IsPlain T>
void JsonForm<T>::Write(const T& value, Json& json, const JsonWriter&) {
  json = Shown(value);
}
template <forms::IsPlain T>
void JsonForm<T>::Read(T& value, const Json& json, JsonReader& reader) {
  ReadPlain(value, json, reader);
}
template struct JsonForm<bool>;
template struct JsonForm<char>;
template struct JsonForm<signed char>;
template struct JsonForm<unsigned char>;
template struct JsonForm<short>;
template struct JsonForm<unsigned short>;
template struct JsonForm<int>;
template struct JsonForm<unsigned>;
template struct JsonForm<long>;
template struct JsonForm<unsigned long>;
template struct JsonForm<long long>;
template struct JsonForm<unsigned long long>;
template struct JsonForm<float>;
template struct JsonForm<double>;
template struct JsonForm<std::string>;
template struct JsonForm<Json>;
template struct JsonForm<Extension>;
template struct JsonForm<DateTime>;
template struct JsonForm<Decimal>;

std::string TextOf(const Problems& problems) {
  std::string text;
  for (const Problem& problem : problems) {
    if (!text.empty()) text += "; ";
    text += problem.path.empty() ? problem.message : problem.path + ": " + problem.message;
  }
  return text;
}

JsonWriter JsonWriter::Deeper(const Dialect& inner) const {
  JsonWriter writer(inner.Within(dialect));
  writer.depth_ = depth_ + 1;
  if (writer.depth_ > deepestRecord) throw std::length_error("a record is nested too deeply for JSON");
  return writer;
}

JsonReader::Part::Part(JsonReader& reader, std::string_view member, std::size_t index)
    : reader_(reader),
      outer_(reader.part_),
      member_(member),
      index_(index),
      depth_(reader.part_ ? reader.part_->depth_ + 1 : 1) {
  reader.part_ = this;
}

std::string JsonReader::Part::Path() const {
  const std::string outer = outer_ ? outer_->Path() : "";
  if (!member_.data()) return outer + "[" + std::to_string(index_) + "]";
  return outer.empty() ? std::string(member_) : outer + "." + std::string(member_);
}

bool JsonReader::ReadItems(const Json& list, const std::function<void(const Json& item)>& read) {
  if (!list.is_array()) return FailExpecting("a list", list), false;
  if (list.size() > longestList) return Fail("a list of " + std::to_string(list.size()) + " is too long"), false;
  for (std::size_t i = 0; i < list.size(); ++i) {
    const Part part(*this, i);
    read(list[i]);
  }
  return true;
}

bool JsonReader::ReadMembers(const Json& object, const std::function<void(const Json& name, const Json& value)>& read) {
  if (!object.is_object()) return FailExpecting("an object", object), false;
  for (const auto& [name, value] : object.get_ref<const Json::object_t&>()) {
    const Part part(*this, name);
    read(name, value);
  }
  return true;
}

void JsonReader::Fail(std::string message) {
  ++failures_;
  failed_ = part_;
  if (problems_.size() < mostProblems) problems_.push_back({part_ ? part_->Path() : "", std::move(message)});
}

void JsonReader::FailExpecting(std::string_view what, const Json& found) {
  std::string shown = found.is_structured() ? std::string("an ") + found.type_name() : WriteJson(found);
  if (shown.size() > 60) shown = shown.substr(0, 57) + "...";
  Fail("expected " + std::string(what) + ", found " + shown);
}

Field::Field(std::string_view declared, const Named* given, std::size_t offset, const AnyForm& form)
    : declared_(declared),
      outside_(given ? given->name : declared),
      snakeCase_(given ? outside_ : SnakeCase(declared)),
      offset_(offset),
      form_(&form) {}

const std::string& Field::NameIn(const Dialect& dialect) const {
  return dialect.names == Dialect::SnakeCase ? snakeCase_ : outside_;
}

Problems Field::Set(void* record, const Json& json, const Dialect& dialect) const {
  return FillValue(*form_, In(record), json, dialect);
}

namespace forms {

void MakeList(Json& json, std::size_t size) {
  json = Json::array();
  json.get_ref<Json::array_t&>().reserve(size);
}

void MakeObject(Json& json, std::size_t size) {
  json = Json::object();
  json.get_ref<Json::object_t&>().reserve(size);
}

Json& AddTo(Json& list) { return list.get_ref<Json::array_t&>().emplace_back(); }

// The object itself would search for the name each time.
Json& AddTo(Json& object, std::string name) {
  return object.get_ref<Json::object_t&>().emplace_back(std::move(name), nullptr).second;
}

bool IsNull(const Json& json) { return json.is_null(); }

Record::Record(std::vector<Field> fields, const Dialect& dialect) : fields_(std::move(fields)), dialect_(dialect) {
  const auto found = std::ranges::find_if(fields_, &Field::Is<Extension>);
  if (found != fields_.end()) extension_ = &*found;
}

void Record::Write(const void* record, Json& json, const JsonWriter& outer) const {
  const JsonWriter writer = outer.Deeper(dialect_);
  MakeObject(json, fields_.size());
  for (const Field& field : fields_) {
    if (&field == extension_) continue;
    Json& value = AddTo(json, field.NameIn(writer.dialect));
    field.Write(record, value, writer);
    if (value.is_null() && writer.dialect.nulls == Dialect::LeftOut) json.get_ref<Json::object_t&>().pop_back();
  }
  if (extension_) {
    for (const auto& [name, value] : extension_->As<Extension>(record)->members.items()) AddTo(json, name) = value;
  }
}

void Record::Read(void* record, const Json& json, JsonReader& reader) const {
  if (!json.is_object()) return reader.FailExpecting("an object", json);
  const Dialect outer = std::exchange(reader.dialect, dialect_.Within(reader.dialect));
  Json unknown = Json::object();
  std::size_t next = 0;  // members mostly come in order
  for (const auto& [name, value] : json.get_ref<const Json::object_t&>()) {
    if (const Field* field = FieldNamed(name, reader.dialect, next)) {
      const JsonReader::Part part(reader, name);
      field->Read(record, value, reader);
    } else if (extension_) {
      AddTo(unknown, name) = value;
    }
  }
  if (extension_) extension_->As<Extension>(record)->members = std::move(unknown);
  reader.dialect = outer;
}

const Field* Record::FieldNamed(std::string_view name, const Dialect& dialect, std::size_t& next) const {
  for (std::size_t tried = 0; tried < fields_.size(); ++tried, ++next) {
    if (next >= fields_.size()) next = 0;
    const Field& field = fields_[next];
    if (&field != extension_ && field.NameIn(dialect) == name) return &fields_[next++];
  }
  return nullptr;
}

Enumeration::Enumeration(std::vector<Enumerator> enumerators, const EnumTexts* texts)
    : enumerators_(std::move(enumerators)), hasTexts_(texts != nullptr) {
  if (!texts) return;
  unknown_ = texts->unknown;
  for (const Named& named : texts->texts) {
    const auto found = std::ranges::find(enumerators_, named.declared, &Enumerator::declared);
    if (found != enumerators_.end()) found->text = named.name;
  }
}

std::string Enumeration::TextOf(int64_t value) const {
  const auto found = std::ranges::find(enumerators_, value, &Enumerator::value);
  return found != enumerators_.end() ? std::string(found->text) : std::to_string(value);
}

std::optional<int64_t> Enumeration::FromText(std::string_view text) const {
  for (const auto name : {&Enumerator::text, &Enumerator::declared}) {
    const auto found = std::ranges::find(enumerators_, text, name);
    if (found != enumerators_.end()) return found->value;
  }
  return NumberIn<int64_t>(text);
}

void Enumeration::Write(int64_t value, Json& json, const JsonWriter& writer) const {
  if (hasTexts_ || writer.dialect.enums == Dialect::Texts) {
    json = TextOf(value);
  } else {
    json = value;
  }
}

std::optional<int64_t> Enumeration::Read(const Json& json, const Dialect& dialect) const {
  const auto value = json.is_string()   ? FromText(json.get_ref<const std::string&>())
                     : json.is_number() ? IntegerIn<int64_t>(json)
                                        : std::nullopt;
  const bool takesAny = !unknown_ && !dialect.onlyEnumerators;
  const bool isTaken = value && (takesAny || std::ranges::count(enumerators_, *value, &Enumerator::value) > 0);
  return isTaken ? value : unknown_;
}

}  // namespace forms

std::string WriteValue(const AnyForm& form, const void* value, const Dialect& dialect) {
  return WriteJson(ValueToJson(form, value, dialect), dialect.indented);
}

Json ValueToJson(const AnyForm& form, const void* value, const Dialect& dialect) {
  Json json;
  form.write(value, json, JsonWriter(dialect));
  return json;
}

Problems ReadValue(const AnyForm& form, void* value, std::string_view text, const Dialect& dialect) {
  const Reading<Json> document = ParseJson(text);
  return document ? FillValue(form, value, document.value, dialect) : document.problems;
}

Problems FillValue(const AnyForm& form, void* value, const Json& json, const Dialect& dialect) {
  Problems problems;
  JsonReader reader(dialect, problems);
  form.read(value, json, reader);
  return problems;
}

}  // namespace base
