#pragma once

#include <boost/describe/enumerators.hpp>
#include <boost/describe/members.hpp>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "base/json_fwd.h"
#include "base/record.h"

namespace base {

// What a text or document had wrong, and where: {"rewards[2].quantity", "expected a number, found a text"}.
struct Problem {
  std::string path;
  std::string message;
};
using Problems = std::vector<Problem>;
std::string TextOf(const Problems& problems);

// What was read. A member that was absent or wrong has kept its default.
template <class T>
struct Reading {
  T value{};
  Problems problems;
  explicit operator bool() const { return problems.empty(); }
};

// Everything here takes any value that a record can hold, not only records.
template <class T>
std::string WriteText(const T& value, const Dialect& dialect = {});
template <class T>
Reading<T> ReadText(std::string_view text, const Dialect& dialect = {});
template <class T>
Json ToJson(const T& value, const Dialect& dialect = {});  // needs json.h
template <class T>
Reading<T> FromJson(const Json& json, const Dialect& dialect = {});
// Reads into a value that is already there; what the document doesn't name stays as it is.
template <class T>
Problems Fill(T& value, const Json& json, const Dialect& dialect = {});

// The text of an enumerator (its own or its declared name; its number if it has none), and the way back.
template <class E>
std::string EnumText(E value);
template <class E>
std::optional<E> EnumFromText(std::string_view text);

// The described members of a record, those of its bases first.
class Field;
template <class T>
const std::vector<Field>& FieldsOf();

// ------------------------------------------------------------------------------------------------------------------
// For who gives a type its JsonForm (json_fwd.h), and for who reaches the fields of records by name.

class JsonWriter {
 public:
  explicit JsonWriter(const Dialect& outer) : dialect(outer) {}
  // For what lies one level deeper; throws std::length_error beyond 200 levels.
  JsonWriter Deeper(const Dialect& inner = {}) const;
  // `json` is null before.
  template <class T>
  void Write(const T& value, Json& json) const {
    JsonForm<T>::Write(value, json, *this);
  }

  Dialect dialect;

 private:
  int depth_ = 0;
};

class JsonReader {
 public:
  // The part of the present value that is read while this lives: ".name" or "[3]" in the path of a problem.
  class Part {
   public:
    Part(JsonReader& reader, std::string_view member) : Part(reader, member, 0) {}
    Part(JsonReader& reader, std::size_t index) : Part(reader, {}, index) {}
    ~Part() { reader_.part_ = outer_; }
    Part(const Part&) = delete;
    std::string Path() const;

   private:
    friend class JsonReader;
    Part(JsonReader& reader, std::string_view member, std::size_t index);

    JsonReader& reader_;
    const Part* outer_;
    std::string_view member_;
    std::size_t index_;
    int depth_;
  };

  JsonReader(const Dialect& outer, Problems& problems) : dialect(outer), problems_(problems) {}
  // False if anything in it was wrong.
  template <class T>
  bool Read(T& value, const Json& json);
  // After that: whether it was the value itself, not one of its parts.
  bool WasWhollyWrong() const { return failed_ == part_; }
  // Call `read` for each item of a list or each member of an object. False, and a problem, if it is none.
  bool ReadItems(const Json& list, const std::function<void(const Json& item)>& read);
  bool ReadMembers(const Json& object, const std::function<void(const Json& name, const Json& value)>& read);
  // Notes that the value now being read is wrong; it should keep its default then.
  void Fail(std::string message);
  void FailExpecting(std::string_view what, const Json& found);

  Dialect dialect;

 private:
  static constexpr int deepest_ = 100;

  const Part* part_ = nullptr;
  const Part* failed_ = nullptr;  // the last one
  int failures_ = 0;
  Problems& problems_;
};

// The JsonForm of a type for code that is compiled once and knows values by their addresses.
struct AnyForm {
  void (*write)(const void* value, Json& json, const JsonWriter& writer);
  bool (*read)(void* value, const Json& json, JsonReader& reader);
};
template <class T>
inline constexpr AnyForm anyFormOf{
    [](const void* value, Json& json, const JsonWriter& writer) { writer.Write(*static_cast<const T*>(value), json); },
    [](void* value, const Json& json, JsonReader& reader) { return reader.Read(*static_cast<T*>(value), json); }};

// One member of a record. `record` is always the address of the record whose field this is.
class Field {
 public:
  Field(std::string_view declared, const Named* given, std::size_t offset, const AnyForm& form);

  const std::string& Name() const { return declared_; }
  const std::string& NameIn(const Dialect& dialect) const;

  // The member itself, if it is of this type.
  template <class M>
  M* As(void* record) const {
    return Is<M>() ? static_cast<M*>(In(record)) : nullptr;
  }
  template <class M>
  const M* As(const void* record) const {
    return As<M>(const_cast<void*>(record));
  }
  template <class M>
  bool Is() const {
    return form_ == &anyFormOf<M>;
  }
  Problems Set(void* record, const Json& json, const Dialect& dialect = {}) const;

  void Write(const void* record, Json& json, const JsonWriter& writer) const {
    form_->write(static_cast<const char*>(record) + offset_, json, writer);
  }
  void Read(void* record, const Json& json, JsonReader& reader) const { form_->read(In(record), json, reader); }

 private:
  void* In(void* record) const { return static_cast<char*>(record) + offset_; }

  std::string declared_;
  std::string outside_;
  std::string snakeCase_;
  std::size_t offset_;
  const AnyForm* form_;
};

}  // namespace base

#include "base/record_json_forms.h"
