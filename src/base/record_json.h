#pragma once

#include <boost/describe/enumerators.hpp>
#include <boost/describe/members.hpp>
#include <memory>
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
// How it works, for who adds a type with a JsonForm: every type has one Form, which knows its values by address.

class Form;

class JsonWriter {
 public:
  explicit JsonWriter(const Dialect& outer) : dialect(outer) {}
  // For what lies one level deeper; throws std::length_error beyond 200 levels.
  JsonWriter Deeper(const Dialect& inner = {}) const;
  template <class T>
  void Write(const T& value, Json& json) const;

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
  bool Read(const Form& form, void* value, const Json& json);
  // Notes that the value now being read is wrong; it should keep its default then.
  void Fail(std::string message);
  void FailExpecting(std::string_view what, const Json& found);

  Dialect dialect;

 private:
  const Part* part_ = nullptr;
  int failures_ = 0;
  Problems& problems_;
};

class Form {
 public:
  Form() = default;
  Form(const Form&) = delete;
  virtual ~Form() = default;
  virtual void Write(const void* value, Json& json, const JsonWriter& writer) const = 0;
  // Never called with null.
  virtual void Read(void* value, const Json& json, JsonReader& reader) const = 0;
  virtual void Clear(void* value) const = 0;
  // A null clears such a value in every dialect.
  virtual bool CanBeAbsent() const { return false; }
};

template <class T>
const Form& FormOf();

// One member of a record.
class Field {
 public:
  Field(std::string_view declared, const Named* given, std::size_t offset, const Form& (*form)());

  const std::string& Name() const { return declared_; }
  const std::string& NameIn(const Dialect& dialect) const;
  const Form& ItsForm() const { return form_(); }

  // `record` is the address of the record whose field this is.
  void* In(void* record) const { return static_cast<char*>(record) + offset_; }
  const void* In(const void* record) const { return static_cast<const char*>(record) + offset_; }
  // The member itself, if it is of this type.
  template <class M>
  M* As(void* record) const {
    return Is<M>() ? static_cast<M*>(In(record)) : nullptr;
  }
  template <class M>
  const M* As(const void* record) const {
    return Is<M>() ? static_cast<const M*>(In(record)) : nullptr;
  }
  template <class M>
  bool Is() const {
    return form_ == static_cast<const Form& (*)()>(&FormOf<M>);
  }
  Json Get(const void* record, const Dialect& dialect = {}) const;
  Problems Set(void* record, const Json& json, const Dialect& dialect = {}) const;

 private:
  std::string declared_;
  std::string outside_;
  std::string snakeCase_;
  std::size_t offset_;
  const Form& (*form_)();
};

class RecordForm final : public Form {
 public:
  RecordForm(std::vector<Field> fields, const Dialect& dialect);
  const std::vector<Field>& Fields() const { return fields_; }

  void Write(const void* value, Json& json, const JsonWriter& writer) const override;
  void Read(void* value, const Json& json, JsonReader& reader) const override;
  void Clear(void* value) const override;

 private:
  const Field* FieldNamed(std::string_view name, const Dialect& dialect, std::size_t& next) const;

  std::vector<Field> fields_;
  Dialect dialect_;
  const Field* extension_ = nullptr;
};

class EnumForm : public Form {
 public:
  struct Enumerator {
    std::string_view declared;
    int64_t value;
    std::string_view text = declared;
  };
  EnumForm(std::vector<Enumerator> enumerators, const EnumTexts* texts);
  const std::vector<Enumerator>& Enumerators() const { return enumerators_; }
  std::string TextOf(int64_t value) const;
  std::optional<int64_t> FromText(std::string_view text) const;

  void Write(const void* value, Json& json, const JsonWriter& writer) const override;
  void Read(void* value, const Json& json, JsonReader& reader) const override;
  void Clear(void* value) const override { Set(value, 0); }

  virtual int64_t Get(const void* value) const = 0;
  // False if the number doesn't fit.
  virtual bool Set(void* value, int64_t number) const = 0;

 private:
  std::vector<Enumerator> enumerators_;
  std::optional<int64_t> unknown_;
  bool hasTexts_ = false;
};

// An optional or a pointer: something or nothing.
class MaybeForm : public Form {
 public:
  void Write(const void* value, Json& json, const JsonWriter& writer) const override;
  void Read(void* value, const Json& json, JsonReader& reader) const override;
  bool CanBeAbsent() const override { return true; }

  virtual const Form& ItsForm() const = 0;
  virtual const void* Get(const void* value) const = 0;
  // What is there, or made now.
  virtual void* Make(void* value) const = 0;
};

class ListForm : public Form {
 public:
  void Write(const void* value, Json& json, const JsonWriter& writer) const override;
  void Read(void* value, const Json& json, JsonReader& reader) const override;

  virtual const Form& ItemForm() const = 0;
  virtual std::vector<const void*> Items(const void* list) const = 0;
  // As many fresh items, or as many as it can hold.
  virtual std::vector<void*> Renew(void* list, std::size_t count) const = 0;
};

class MapForm : public Form {
 public:
  void Write(const void* value, Json& json, const JsonWriter& writer) const override;
  void Read(void* value, const Json& json, JsonReader& reader) const override;

  virtual const Form& KeyForm() const = 0;
  virtual const Form& ValueForm() const = 0;
  virtual std::vector<std::pair<const void*, const void*>> Entries(const void* map) const = 0;
  virtual void ReadEntry(void* map, const Json& key, const Json& value, JsonReader& reader) const = 0;
};

}  // namespace base

#include "base/record_json_forms.h"
