#include "base/record_json.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <limits>
#include <stdexcept>
#include <utility>

#include "base/date_time.h"
#include "base/decimal.h"
#include "base/json.h"

namespace base {

namespace {

constexpr int deepestRead = 100;
constexpr int deepestWritten = 200;
constexpr std::size_t mostProblems = 100;

// Makes the document an object and gives its members. Who adds them to an object searches for the name each time.
Json::object_t& ObjectIn(Json& json, std::size_t size) {
  json = Json::object();
  auto& members = json.get_ref<Json::object_t&>();
  members.reserve(size);
  return members;
}

Json& Added(Json::object_t& members, std::string name) { return members.emplace_back(std::move(name), nullptr).second; }

// A number may also come as text, and the other way round.
template <class T>
std::optional<T> NumberIn(std::string_view text) {
  T number{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  if constexpr (std::is_floating_point_v<T>) {
    if (!std::isfinite(number)) return std::nullopt;
  }
  return number;
}

class BoolForm final : public Form {
 public:
  void Write(const void* value, Json& json, const JsonWriter&) const override {
    json = *static_cast<const bool*>(value);
  }
  void Read(void* value, const Json& json, JsonReader& reader) const override {
    if (!json.is_boolean()) return reader.FailExpecting("true or false", json);
    *static_cast<bool*>(value) = json.get<bool>();
  }
  void Clear(void* value) const override { *static_cast<bool*>(value) = false; }
};

template <class T>
class IntegerForm final : public Form {
 public:
  void Write(const void* value, Json& json, const JsonWriter&) const override { json = *static_cast<const T*>(value); }
  void Read(void* value, const Json& json, JsonReader& reader) const override {
    if (const auto number = NumberFrom(json)) {
      *static_cast<T*>(value) = *number;
    } else {
      reader.FailExpecting(std::is_signed_v<T> ? "an integer of " + std::to_string(8 * sizeof(T)) + " bits"
                                               : "a positive integer of " + std::to_string(8 * sizeof(T)) + " bits",
                           json);
    }
  }
  void Clear(void* value) const override { *static_cast<T*>(value) = 0; }

 private:
  static std::optional<T> NumberFrom(const Json& json) {
    if (json.is_string()) return NumberIn<T>(json.get_ref<const std::string&>());
    if (json.is_number_unsigned()) return Fitting(json.get<uint64_t>());
    if (json.is_number_integer()) return Fitting(json.get<int64_t>());
    if (json.is_number_float()) {
      const double number = json.get<double>();
      if (number == std::trunc(number) && std::abs(number) < 0x1p63) return Fitting(static_cast<int64_t>(number));
    }
    return std::nullopt;
  }
  template <class N>
  static std::optional<T> Fitting(N number) {
    return std::in_range<T>(number) ? std::optional(static_cast<T>(number)) : std::nullopt;
  }
};

class DoubleForm final : public Form {
 public:
  void Write(const void* value, Json& json, const JsonWriter&) const override {
    json = *static_cast<const double*>(value);
  }
  void Read(void* value, const Json& json, JsonReader& reader) const override {
    const auto number = json.is_string()   ? NumberIn<double>(json.get_ref<const std::string&>())
                        : json.is_number() ? std::optional(json.get<double>())
                                           : std::nullopt;
    if (!number) return reader.FailExpecting("a number", json);
    *static_cast<double*>(value) = *number;
  }
  void Clear(void* value) const override { *static_cast<double*>(value) = 0; }
};

class FloatForm final : public Form {
 public:
  // The double nearest to the float's own shortest text: that is what the document shows again.
  void Write(const void* value, Json& json, const JsonWriter&) const override {
    const float number = *static_cast<const float*>(value);
    char text[32];
    const auto end = std::to_chars(text, text + sizeof text, number).ptr;
    double shown = number;
    std::from_chars(text, end, shown);
    json = shown;
  }
  void Read(void* value, const Json& json, JsonReader& reader) const override {
    double number{};
    if (!reader.Read(number, json)) return;
    if (std::abs(number) > std::numeric_limits<float>::max()) return reader.FailExpecting("a number of 32 bits", json);
    *static_cast<float*>(value) = static_cast<float>(number);
  }
  void Clear(void* value) const override { *static_cast<float*>(value) = 0; }
};

class TextForm final : public Form {
 public:
  void Write(const void* value, Json& json, const JsonWriter&) const override {
    json = *static_cast<const std::string*>(value);
  }
  void Read(void* value, const Json& json, JsonReader& reader) const override {
    if (json.is_string()) {
      *static_cast<std::string*>(value) = json.get_ref<const std::string&>();
    } else if (json.is_number()) {
      *static_cast<std::string*>(value) = WriteJson(json);
    } else {
      reader.FailExpecting("a text", json);
    }
  }
  void Clear(void* value) const override { static_cast<std::string*>(value)->clear(); }
};

class LetterForm final : public Form {
 public:
  void Write(const void* value, Json& json, const JsonWriter&) const override {
    json = std::string(1, *static_cast<const char*>(value));
  }
  void Read(void* value, const Json& json, JsonReader& reader) const override {
    if (!json.is_string() || json.get_ref<const std::string&>().size() != 1) {
      return reader.FailExpecting("a single letter", json);
    }
    *static_cast<char*>(value) = json.get_ref<const std::string&>()[0];
  }
  void Clear(void* value) const override { *static_cast<char*>(value) = 0; }
};

class DocumentForm final : public Form {
 public:
  void Write(const void* value, Json& json, const JsonWriter&) const override {
    json = *static_cast<const Json*>(value);
  }
  void Read(void* value, const Json& json, JsonReader&) const override { *static_cast<Json*>(value) = json; }
  void Clear(void* value) const override { *static_cast<Json*>(value) = nullptr; }
  bool CanBeAbsent() const override { return true; }
};

class ExtensionForm final : public Form {
 public:
  void Write(const void* value, Json& json, const JsonWriter&) const override { json = Members(value); }
  void Read(void* value, const Json& json, JsonReader& reader) const override {
    if (!json.is_object()) return reader.FailExpecting("an object", json);
    Members(value) = json;
  }
  void Clear(void* value) const override { Members(value) = Json::object(); }

 private:
  static const Json& Members(const void* value) { return static_cast<const Extension*>(value)->members; }
  static Json& Members(void* value) { return static_cast<Extension*>(value)->members; }
};

class DateForm final : public Form {
 public:
  void Write(const void* value, Json& json, const JsonWriter&) const override {
    json = static_cast<const DateTime*>(value)->ToText();
  }
  void Read(void* value, const Json& json, JsonReader& reader) const override {
    const auto date = json.is_string() ? DateTime::Parse(json.get_ref<const std::string&>()) : std::nullopt;
    if (!date) return reader.FailExpecting("a date", json);
    *static_cast<DateTime*>(value) = *date;
  }
  void Clear(void* value) const override { *static_cast<DateTime*>(value) = {}; }
};

class DecimalForm final : public Form {
 public:
  void Write(const void* value, Json& json, const JsonWriter&) const override {
    json = static_cast<const Decimal*>(value)->ToDouble();
  }
  void Read(void* value, const Json& json, JsonReader& reader) const override {
    const auto number = DecimalIn(json);
    if (!number) return reader.FailExpecting("a decimal number", json);
    *static_cast<Decimal*>(value) = *number;
  }
  void Clear(void* value) const override { *static_cast<Decimal*>(value) = {}; }

 private:
  static std::optional<Decimal> DecimalIn(const Json& json) {
    if (json.is_string()) return Decimal::Parse(json.get_ref<const std::string&>());
    if (json.is_number_integer()) return Decimal::Parse(WriteJson(json));
    constexpr double most = 1e20;
    if (json.is_number_float() && std::abs(json.get<double>()) < most) return Decimal::FromDouble(json.get<double>());
    return std::nullopt;
  }
};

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

#define BASE_FORM_OF(T, ...)       \
  template <>                      \
  const Form& FormOf<T>() {        \
    static const __VA_ARGS__ form; \
    return form;                   \
  }
BASE_FORM_OF(bool, BoolForm)
BASE_FORM_OF(char, LetterForm)
BASE_FORM_OF(signed char, IntegerForm<signed char>)
BASE_FORM_OF(unsigned char, IntegerForm<unsigned char>)
BASE_FORM_OF(short, IntegerForm<short>)
BASE_FORM_OF(unsigned short, IntegerForm<unsigned short>)
BASE_FORM_OF(int, IntegerForm<int>)
BASE_FORM_OF(unsigned, IntegerForm<unsigned>)
BASE_FORM_OF(long, IntegerForm<long>)
BASE_FORM_OF(unsigned long, IntegerForm<unsigned long>)
BASE_FORM_OF(long long, IntegerForm<long long>)
BASE_FORM_OF(unsigned long long, IntegerForm<unsigned long long>)
BASE_FORM_OF(float, FloatForm)
BASE_FORM_OF(double, DoubleForm)
BASE_FORM_OF(std::string, TextForm)
BASE_FORM_OF(Json, DocumentForm)
BASE_FORM_OF(Extension, ExtensionForm)
BASE_FORM_OF(DateTime, DateForm)
BASE_FORM_OF(Decimal, DecimalForm)
#undef BASE_FORM_OF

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
  if (writer.depth_ > deepestWritten) throw std::length_error("a record is nested too deeply for JSON");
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

bool JsonReader::Read(const Form& form, void* value, const Json& json) {
  const int before = failures_;
  if (part_ && part_->depth_ > deepestRead) {
    Fail("nested too deeply");
  } else if (!json.is_null()) {
    form.Read(value, json, *this);
  } else if (dialect.nullClears || form.CanBeAbsent()) {
    form.Clear(value);
  }
  return failures_ == before;
}

void JsonReader::Fail(std::string message) {
  ++failures_;
  if (problems_.size() < mostProblems) problems_.push_back({part_ ? part_->Path() : "", std::move(message)});
}

void JsonReader::FailExpecting(std::string_view what, const Json& found) {
  std::string shown = found.is_structured() ? std::string("an ") + found.type_name() : WriteJson(found);
  if (shown.size() > 60) shown = shown.substr(0, 57) + "...";
  Fail("expected " + std::string(what) + ", found " + shown);
}

Field::Field(std::string_view declared, const Named* given, std::size_t offset, const Form& (*form)())
    : declared_(declared),
      outside_(given ? given->name : declared),
      snakeCase_(given ? outside_ : SnakeCase(declared)),
      offset_(offset),
      form_(form) {}

const std::string& Field::NameIn(const Dialect& dialect) const {
  return dialect.names == Dialect::SnakeCase ? snakeCase_ : outside_;
}

Json Field::Get(const void* record, const Dialect& dialect) const { return ValueToJson(form_(), In(record), dialect); }

Problems Field::Set(void* record, const Json& json, const Dialect& dialect) const {
  return FillValue(form_(), In(record), json, dialect);
}

RecordForm::RecordForm(std::vector<Field> fields, const Dialect& dialect)
    : fields_(std::move(fields)), dialect_(dialect) {
  const auto found = std::ranges::find_if(fields_, &Field::Is<Extension>);
  if (found != fields_.end()) extension_ = &*found;
}

void RecordForm::Write(const void* record, Json& json, const JsonWriter& outer) const {
  const JsonWriter writer = outer.Deeper(dialect_);
  auto& members = ObjectIn(json, fields_.size());
  for (const Field& field : fields_) {
    if (&field == extension_) continue;
    Json& value = Added(members, field.NameIn(writer.dialect));
    field.ItsForm().Write(field.In(record), value, writer);
    if (value.is_null() && writer.dialect.nulls == Dialect::LeftOut) members.pop_back();
  }
  if (extension_) {
    for (const auto& [name, value] : extension_->As<Extension>(record)->members.items()) Added(members, name) = value;
  }
}

void RecordForm::Read(void* record, const Json& json, JsonReader& reader) const {
  if (!json.is_object()) return reader.FailExpecting("an object", json);
  const Dialect outer = std::exchange(reader.dialect, dialect_.Within(reader.dialect));
  Json::object_t unknown;
  std::size_t next = 0;  // members mostly come in order
  for (const auto& [name, value] : json.get_ref<const Json::object_t&>()) {
    if (const Field* field = FieldNamed(name, reader.dialect, next)) {
      const JsonReader::Part part(reader, name);
      reader.Read(field->ItsForm(), field->In(record), value);
    } else if (extension_) {
      Added(unknown, name) = value;
    }
  }
  if (extension_) extension_->As<Extension>(record)->members = std::move(unknown);
  reader.dialect = outer;
}

void RecordForm::Clear(void* record) const {
  for (const Field& field : fields_) field.ItsForm().Clear(field.In(record));
}

const Field* RecordForm::FieldNamed(std::string_view name, const Dialect& dialect, std::size_t& next) const {
  for (std::size_t tried = 0; tried < fields_.size(); ++tried, ++next) {
    if (next >= fields_.size()) next = 0;
    const Field& field = fields_[next];
    if (&field != extension_ && field.NameIn(dialect) == name) return &fields_[next++];
  }
  return nullptr;
}

EnumForm::EnumForm(std::vector<Enumerator> enumerators, const EnumTexts* texts)
    : enumerators_(std::move(enumerators)), hasTexts_(texts != nullptr) {
  if (!texts) return;
  unknown_ = texts->unknown;
  for (const Named& named : texts->texts) {
    const auto found = std::ranges::find(enumerators_, named.declared, &Enumerator::declared);
    if (found != enumerators_.end()) found->text = named.name;
  }
}

std::string EnumForm::TextOf(int64_t value) const {
  const auto found = std::ranges::find(enumerators_, value, &Enumerator::value);
  return found != enumerators_.end() ? std::string(found->text) : std::to_string(value);
}

std::optional<int64_t> EnumForm::FromText(std::string_view text) const {
  for (const auto name : {&Enumerator::text, &Enumerator::declared}) {
    const auto found = std::ranges::find(enumerators_, text, name);
    if (found != enumerators_.end()) return found->value;
  }
  return NumberIn<int64_t>(text);
}

void EnumForm::Write(const void* value, Json& json, const JsonWriter& writer) const {
  if (hasTexts_ || writer.dialect.enums == Dialect::Texts) {
    json = TextOf(Get(value));
  } else {
    json = Get(value);
  }
}

void EnumForm::Read(void* value, const Json& json, JsonReader& reader) const {
  std::optional<int64_t> number;
  if (json.is_string()) number = FromText(json.get_ref<const std::string&>());
  if (json.is_number() && !reader.Read(number.emplace(), json)) return;
  if (!number) number = unknown_;
  if (!number || !Set(value, *number)) reader.FailExpecting("an enumerator", json);
}

void MaybeForm::Write(const void* value, Json& json, const JsonWriter& writer) const {
  const void* item = Get(value);
  if (item) {
    ItsForm().Write(item, json, writer);
  } else {
    json = nullptr;
  }
}

void MaybeForm::Read(void* value, const Json& json, JsonReader& reader) const {
  reader.Read(ItsForm(), Make(value), json);
}

void ListForm::Write(const void* value, Json& json, const JsonWriter& outer) const {
  const JsonWriter writer = outer.Deeper();
  const auto items = Items(value);
  json = Json::array();
  auto& list = json.get_ref<Json::array_t&>();
  list.reserve(items.size());
  for (const void* item : items) ItemForm().Write(item, list.emplace_back(), writer);
}

void ListForm::Read(void* value, const Json& json, JsonReader& reader) const {
  if (!json.is_array()) return reader.FailExpecting("a list", json);
  const auto items = Renew(value, json.size());
  for (std::size_t i = 0; i < items.size(); ++i) {
    const JsonReader::Part part(reader, i);
    reader.Read(ItemForm(), items[i], json[i]);
  }
}

void MapForm::Write(const void* value, Json& json, const JsonWriter& outer) const {
  const JsonWriter writer = outer.Deeper();
  JsonWriter keyWriter = writer;
  keyWriter.dialect.enums = Dialect::Texts;
  const auto entries = Entries(value);
  auto& members = ObjectIn(json, entries.size());
  for (const auto& [key, item] : entries) {
    Json name;
    KeyForm().Write(key, name, keyWriter);
    Json& place = Added(members, name.is_string() ? name.get<std::string>() : WriteJson(name));
    ValueForm().Write(item, place, writer);
  }
}

void MapForm::Read(void* value, const Json& json, JsonReader& reader) const {
  if (!json.is_object()) return reader.FailExpecting("an object", json);
  Clear(value);
  for (const auto& [name, item] : json.get_ref<const Json::object_t&>()) {
    const JsonReader::Part part(reader, name);
    ReadEntry(value, name, item, reader);
  }
}

std::string WriteValue(const Form& form, const void* value, const Dialect& dialect) {
  return WriteJson(ValueToJson(form, value, dialect), dialect.indented);
}

Json ValueToJson(const Form& form, const void* value, const Dialect& dialect) {
  Json json;
  form.Write(value, json, JsonWriter(dialect));
  return json;
}

Problems ReadValue(const Form& form, void* value, std::string_view text, const Dialect& dialect) {
  const Reading<Json> document = ParseJson(text);
  return document ? FillValue(form, value, document.value, dialect) : document.problems;
}

Problems FillValue(const Form& form, void* value, const Json& json, const Dialect& dialect) {
  Problems problems;
  JsonReader(dialect, problems).Read(form, value, json);
  return problems;
}

}  // namespace base
