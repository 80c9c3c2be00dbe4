/*
 * Chooses at compile time how a type is written and read: the concepts select a JsonForm, which
 * splits a value into parts and gives each back to the JsonWriter or JsonReader, so nested types
 * recurse through those two. Records and enumerations become tables, built on first use and kept
 * in function statics. The templates at the end hide the type again: they pass an address with
 * anyFormOf<T>, whose two function pointers lead back to the JsonForm.
 */
#pragma once

// The templates behind record_json.h, which includes this file: the JsonForm of every type that has none of its own.
// They only find the parts of a value; what can be is compiled once, in record_json.cpp.

#include <bit>
#include <boost/mp11/algorithm.hpp>
#include <boost/mp11/list.hpp>
#include <concepts>
#include <optional>
#include <type_traits>
#include <utility>

#include "base/record_json.h"

namespace base {

class DateTime;
class Decimal;
struct Extension;

namespace forms {

template <class T>
concept IsPlain =
    std::is_arithmetic_v<T> ||
    boost::mp11::mp_contains<boost::mp11::mp_list<std::string, Json, Extension, DateTime, Decimal>, T>::value;
template <class T>
concept IsRecord = boost::describe::has_describe_members<T>::value && !std::is_union_v<T>;
// Holds for std::optional, std::unique_ptr and std::shared_ptr, but not for a raw pointer, which
// has no reset.
template <class T>
concept IsMaybe = requires(T value) {
  *value;
  value.reset();
};
template <class T>
concept IsMap = requires { typename T::mapped_type; };
// A std::string and a map have begin and size too; without the exclusions two forms would match
// them and the choice would be ambiguous.
template <class T>
concept IsList = !IsPlain<T> && !IsMap<T> && requires(T list) {
  list.begin();
  list.size();
};
// Null is a value of its own for such a type; all others keep what they have.
template <class T>
concept CanBeNull = IsMaybe<T> || (std::convertible_to<std::nullptr_t, T> && !std::same_as<T, std::string>);
// Only the presence of readsNull counts, not its value.
template <class T>
concept ReadsNull = requires { JsonForm<T>::readsNull; };

// Json is not complete here.
void MakeList(Json& json, std::size_t size);
void MakeObject(Json& json, std::size_t size);
Json& AddTo(Json& list);
Json& AddTo(Json& object, std::string name);
bool IsNull(const Json& json);

class Record {
 public:
  Record(std::vector<Field> fields, const Dialect& dialect);
  const std::vector<Field>& Fields() const { return fields_; }
  void Write(const void* record, Json& json, const JsonWriter& writer) const;
  void Read(void* record, const Json& json, JsonReader& reader) const;

 private:
  const Field* FieldNamed(std::string_view name, const Dialect& dialect, std::size_t& next) const;

  std::vector<Field> fields_;
  Dialect dialect_;
  const Field* extension_ = nullptr;
};

class Enumeration {
 public:
  struct Enumerator {
    std::string_view declared;
    int64_t value;
    std::string_view text = declared;
  };
  Enumeration(std::vector<Enumerator> enumerators, const EnumTexts* texts);
  std::string TextOf(int64_t value) const;
  std::optional<int64_t> FromText(std::string_view text) const;
  void Write(int64_t value, Json& json, const JsonWriter& writer) const;
  std::optional<int64_t> Read(const Json& json, const Dialect& dialect) const;

 private:
  std::vector<Enumerator> enumerators_;
  std::optional<int64_t> unknown_;
  bool hasTexts_ = false;
};

// FieldFor passes an M Owner::*, and its conversion to M T::* adds the place of the base Owner
// within T. A member at 4 in a base that starts at 16 thus gets 20, counted from the start of the
// whole record as Field needs it. A virtual base has no such conversion and doesn't compile.
template <class T, class M>
std::size_t OffsetOf(M T::* member) {
  // The compiler's ABI keeps a pointer to a data member as its offset.
  static_assert(sizeof member == sizeof(std::size_t));
  return std::bit_cast<std::size_t>(member);
}

// Owner is the class that declares the member, perhaps a base of the record, so the names are
// looked up there. Null if it has no names or none for this member.
template <class M, class Owner>
const Named* GivenName(M Owner::*, std::string_view declared) {
  if constexpr (requires {
                  std::size(Owner::names);
                  Owner::names[0].declared;
                }) {
    for (const Named& named : Owner::names) {
      if (named.declared == declared) return &named;
    }
  }
  return nullptr;
}

template <class T, class M, class Owner>
Field FieldFor(M Owner::* member, std::string_view declared) {
  // The address of anyFormOf<M> is also what Field::Is compares to tell the member's type.
  return Field(declared, GivenName(member, declared), OffsetOf<T, M>(member), anyFormOf<M>);
}

// The fold runs from left to right, so the fields keep the order of the description. T::dialect
// may also be inherited from a base.
template <class T, template <class...> class List, class... Described>
Record MakeRecord(List<Described...>) {
  Dialect dialect{};
  if constexpr (requires { Dialect{T::dialect}; }) dialect = T::dialect;
  std::vector<Field> fields;
  fields.reserve(sizeof...(Described));
  (fields.push_back(FieldFor<T>(Described::pointer, Described::name)), ...);
  return Record(std::move(fields), dialect);
}

template <class T>
const Record& RecordOf() {
  using namespace boost::describe;
  // Members that aren't public are left out. Building the table takes only the addresses of the
  // members' forms and no other RecordOf, so a record that holds a list of its own type doesn't
  // enter this static again while it is being made.
  static const Record record = MakeRecord<T>(describe_members<T, mod_public | mod_inherited>());
  return record;
}

template <template <class...> class List, class... Described>
std::vector<Enumeration::Enumerator> EnumeratorsIn(List<Described...>) {
  return {{Described::name, static_cast<int64_t>(Described::value)}...};
}

template <class E>
Enumeration MakeEnumeration() {
  std::vector<Enumeration::Enumerator> enumerators;
  if constexpr (boost::describe::has_describe_enumerators<E>::value) {
    enumerators = EnumeratorsIn(boost::describe::describe_enumerators<E>());
  }
  // TextsOf is found in the namespace of E; the value E{} only selects the overload.
  if constexpr (requires { TextsOf(E{}); }) {
    // These texts live until the end of this block, so the constructor must not keep the pointer.
    const EnumTexts texts = TextsOf(E{});
    return Enumeration(std::move(enumerators), &texts);
  } else {
    return Enumeration(std::move(enumerators), nullptr);
  }
}

template <class E>
const Enumeration& EnumerationOf() {
  static const Enumeration enumeration = MakeEnumeration<E>();
  return enumeration;
}

template <class K>
std::string TextOfKey(const K& key) {
  if constexpr (std::same_as<K, std::string>) {
    return key;
  } else if constexpr (std::is_enum_v<K>) {
    return EnumText(key);
  } else {
    static_assert(std::integral<K>, "only texts, enumerators and integers are keys in JSON");
    return std::to_string(key);
  }
}

}  // namespace forms

// Only declared here, where Json is incomplete: a type added to IsPlain needs a definition that
// the linker can find.
template <forms::IsPlain T>
struct JsonForm<T> {
  static void Write(const T& value, Json& json, const JsonWriter& writer);
  static void Read(T& value, const Json& json, JsonReader& reader);
};

template <class E>
  requires std::is_enum_v<E>
struct JsonForm<E> {
  static void Write(E value, Json& json, const JsonWriter& writer) {
    forms::EnumerationOf<E>().Write(static_cast<int64_t>(value), json, writer);
  }
  static void Read(E& value, const Json& json, JsonReader& reader) {
    const auto number = forms::EnumerationOf<E>().Read(json, reader.dialect);
    // The range is checked before the cast, which would turn 300 into 44 for an enumeration based
    // on uint8_t.
    if (!number || !std::in_range<std::underlying_type_t<E>>(*number)) {
      return reader.FailExpecting("an enumerator", json);
    }
    value = static_cast<E>(*number);
  }
};

template <forms::IsRecord T>
struct JsonForm<T> {
  static void Write(const T& record, Json& json, const JsonWriter& writer) {
    forms::RecordOf<T>().Write(&record, json, writer);
  }
  static void Read(T& record, const Json& json, JsonReader& reader) {
    forms::RecordOf<T>().Read(&record, json, reader);
  }
};

// An optional or a pointer: something or nothing.
template <forms::IsMaybe T>
struct JsonForm<T> {
  static void Write(const T& maybe, Json& json, const JsonWriter& writer) {
    if (maybe) writer.Write(*maybe, json);
  }
  static void Read(T& maybe, const Json& json, JsonReader& reader) {
    // What is already there is read in place, so members the document doesn't name survive; with a
    // shared_ptr, its other owners see the change. Null doesn't get here: JsonReader::Read has
    // emptied the value by then.
    if (maybe) return void(reader.Read(*maybe, json));
    if constexpr (requires { maybe.emplace(); }) {
      maybe.emplace();
    } else {
      maybe = T(new std::remove_reference_t<decltype(*maybe)>());
    }
    // The new object goes again only if the value itself was wrong, such as a text in place of a
    // record. With one bad member it stays, and that member has its default.
    if (!reader.Read(*maybe, json) && reader.WasWhollyWrong()) maybe.reset();
  }
};

// A list, a set, or an array, which takes as many items as it holds.
template <forms::IsList T>
struct JsonForm<T> {
  static void Write(const T& list, Json& json, const JsonWriter& outer) {
    const JsonWriter writer = outer.Deeper();
    forms::MakeList(json, list.size());
    for (const auto& item : list) writer.Write(item, forms::AddTo(json));
  }
  // Items gather in `read`, so the old list survives if the JSON is no list and is replaced, not
  // extended, if it is one. A wrong item goes in with its default, which keeps later ones in their
  // places. An array has no insert and is filled through `place`: [1,2,3] gives 1 and 2 to an
  // array of two, and [1] gives 1 and 0.
  static void Read(T& list, const Json& json, JsonReader& reader) {
    T read{};
    auto place = read.begin();
    const bool isList = reader.ReadItems(json, [&](const Json& part) {
      typename T::value_type item{};
      reader.Read(item, part);
      if constexpr (requires { read.insert(read.end(), std::move(item)); }) {
        read.insert(read.end(), std::move(item));
      } else if (place != read.end()) {
        *place++ = std::move(item);
      }
    });
    if (isList) list = std::move(read);
  }
};

template <forms::IsMap T>
struct JsonForm<T> {
  static void Write(const T& map, Json& json, const JsonWriter& outer) {
    const JsonWriter writer = outer.Deeper();
    forms::MakeObject(json, map.size());
    for (const auto& [key, value] : map) writer.Write(value, forms::AddTo(json, forms::TextOfKey(key)));
  }
  // Unlike a list, a map drops an entry whose key is wrong or whose value is wholly wrong; a value
  // with only a wrong part stays. WasWhollyWrong must directly follow the read it asks about,
  // since it knows only the last failure. If two names read as the same key, the later value wins.
  static void Read(T& map, const Json& json, JsonReader& reader) {
    T read;
    const bool isMap = reader.ReadMembers(json, [&](const Json& name, const Json& value) {
      typename T::key_type key{};
      typename T::mapped_type item{};
      if (reader.Read(key, name) && (reader.Read(item, value) || !reader.WasWhollyWrong()))
        read[std::move(key)] = std::move(item);
    });
    if (isMap) map = std::move(read);
  }
};

// Each descent into a value passes here, so this is where depth is limited. Null is no failure: it
// empties an optional or a pointer, while a number keeps what it had. Comparing the count of
// failures also catches those of nested parts.
template <class T>
bool JsonReader::Read(T& value, const Json& json) {
  const int before = failures_;
  if (forms::IsNull(json) && !forms::ReadsNull<T>) {
    if constexpr (forms::CanBeNull<T>) value = T{};
  } else if (part_ && part_->depth_ > deepest_) {
    Fail("nested too deeply");
  } else {
    JsonForm<T>::Read(value, json, *this);
  }
  return failures_ == before;
}

// These serve the templates below.
std::string WriteValue(const AnyForm& form, const void* value, const Dialect& dialect);
Json ValueToJson(const AnyForm& form, const void* value, const Dialect& dialect);
Problems ReadValue(const AnyForm& form, void* value, std::string_view text, const Dialect& dialect);
Problems FillValue(const AnyForm& form, void* value, const Json& json, const Dialect& dialect);

template <class T>
std::string WriteText(const T& value, const Dialect& dialect) {
  return WriteValue(anyFormOf<T>, &value, dialect);
}

template <class T>
Reading<T> ReadText(std::string_view text, const Dialect& dialect) {
  Reading<T> reading;
  reading.problems = ReadValue(anyFormOf<T>, &reading.value, text, dialect);
  return reading;
}

template <class T>
Reading<T> FromJson(const Json& json, const Dialect& dialect) {
  Reading<T> reading;
  // The value starts with its defaults, and Fill leaves them wherever the document names nothing.
  reading.problems = Fill(reading.value, json, dialect);
  return reading;
}

template <class T>
Problems Fill(T& value, const Json& json, const Dialect& dialect) {
  return FillValue(anyFormOf<T>, &value, json, dialect);
}

template <class E>
std::string EnumText(E value) {
  return forms::EnumerationOf<E>().TextOf(static_cast<int64_t>(value));
}

template <class E>
std::optional<E> EnumFromText(std::string_view text) {
  const auto number = forms::EnumerationOf<E>().FromText(text);
  return number ? std::optional(static_cast<E>(*number)) : std::nullopt;
}

template <class T>
const std::vector<Field>& FieldsOf() {
  // The vector belongs to a function static, so the reference stays valid and is the same at each
  // call.
  return forms::RecordOf<T>().Fields();
}

}  // namespace base
