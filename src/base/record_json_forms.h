#pragma once

// The templates behind record_json.h, which includes this file. They only find the parts of a value; all reading and
// writing is compiled once, in record_json.cpp.

#include <bit>
#include <boost/mp11/list.hpp>
#include <concepts>
#include <cstring>
#include <optional>
#include <type_traits>
#include <utility>

#include "base/record_json.h"

namespace base {

class DateTime;
class Decimal;
struct Extension;

#define BASE_FORM_OF(T) \
  template <>           \
  const Form& FormOf<T>();
BASE_FORM_OF(bool)
BASE_FORM_OF(char)
BASE_FORM_OF(signed char)
BASE_FORM_OF(unsigned char)
BASE_FORM_OF(short)
BASE_FORM_OF(unsigned short)
BASE_FORM_OF(int)
BASE_FORM_OF(unsigned)
BASE_FORM_OF(long)
BASE_FORM_OF(unsigned long)
BASE_FORM_OF(long long)
BASE_FORM_OF(unsigned long long)
BASE_FORM_OF(float)
BASE_FORM_OF(double)
BASE_FORM_OF(std::string)
BASE_FORM_OF(Json)
BASE_FORM_OF(Extension)
BASE_FORM_OF(DateTime)
BASE_FORM_OF(Decimal)
#undef BASE_FORM_OF

namespace forms {

template <class T>
concept HasOwnForm = requires { sizeof(JsonForm<T>); };
template <class T>
concept IsRecord = boost::describe::has_describe_members<T>::value && !std::is_union_v<T>;
template <class T>
concept IsMaybe = requires(T value) {
  *value;
  value.reset();
};
template <class T>
concept IsMap = requires { typename T::mapped_type; };
template <class T>
concept IsSet = requires { typename T::key_type; } && !IsMap<T>;
template <class T>
concept IsList = requires(T list) {
  list.begin();
  list.size();
};

template <class T>
class OwnForm final : public Form {
 public:
  void Write(const void* value, Json& json, const JsonWriter& writer) const override {
    JsonForm<T>::Write(*static_cast<const T*>(value), json, writer);
  }
  void Read(void* value, const Json& json, JsonReader& reader) const override {
    JsonForm<T>::Read(*static_cast<T*>(value), json, reader);
  }
  void Clear(void* value) const override {
    if constexpr (std::is_move_assignable_v<T>) *static_cast<T*>(value) = T{};
  }
  bool CanBeAbsent() const override { return std::convertible_to<std::nullptr_t, T>; }
};

template <class E>
class EnumFormOf final : public EnumForm {
 public:
  using EnumForm::EnumForm;
  int64_t Get(const void* value) const override { return static_cast<int64_t>(*static_cast<const E*>(value)); }
  bool Set(void* value, int64_t number) const override {
    if (!std::in_range<std::underlying_type_t<E>>(number)) return false;
    *static_cast<E*>(value) = static_cast<E>(number);
    return true;
  }
};

template <class T>
class MaybeFormOf final : public MaybeForm {
 public:
  using Item = std::remove_reference_t<decltype(*std::declval<T&>())>;

  const Form& ItsForm() const override { return FormOf<Item>(); }
  const void* Get(const void* value) const override {
    auto& maybe = *static_cast<const T*>(value);
    return maybe ? &*maybe : nullptr;
  }
  void* Make(void* value) const override {
    auto& maybe = *static_cast<T*>(value);
    if (!maybe) {
      if constexpr (requires { maybe.emplace(); }) {
        maybe.emplace();
      } else {
        maybe = T(new Item());
      }
    }
    return &*maybe;
  }
  void Clear(void* value) const override { static_cast<T*>(value)->reset(); }
};

template <class T>
class ListFormOf final : public ListForm {
 public:
  const Form& ItemForm() const override { return FormOf<typename T::value_type>(); }
  std::vector<const void*> Items(const void* list) const override {
    std::vector<const void*> items;
    items.reserve(static_cast<const T*>(list)->size());
    for (auto& item : *static_cast<const T*>(list)) items.push_back(&item);
    return items;
  }
  std::vector<void*> Renew(void* value, std::size_t count) const override {
    T& list = *static_cast<T*>(value);
    list = T{};
    if constexpr (requires { list.resize(count); }) list.resize(count);
    std::vector<void*> items;
    items.reserve(list.size());
    for (auto& item : list) items.push_back(&item);
    return items;
  }
  void Clear(void* list) const override { *static_cast<T*>(list) = T{}; }
};

// Sets are read by way of a list, for their items can't change in place.
template <class T>
class SetFormOf final : public ListForm {
 public:
  using Item = typename T::value_type;

  const Form& ItemForm() const override { return FormOf<Item>(); }
  std::vector<const void*> Items(const void* set) const override {
    std::vector<const void*> items;
    for (auto& item : *static_cast<const T*>(set)) items.push_back(&item);
    return items;
  }
  std::vector<void*> Renew(void*, std::size_t) const override { return {}; }
  void Read(void* value, const Json& json, JsonReader& reader) const override {
    std::vector<Item> items;
    reader.Read(items, json);
    *static_cast<T*>(value) = T(items.begin(), items.end());
  }
  void Clear(void* set) const override { static_cast<T*>(set)->clear(); }
};

template <class T>
class MapFormOf final : public MapForm {
 public:
  using Key = typename T::key_type;

  const Form& KeyForm() const override { return FormOf<Key>(); }
  const Form& ValueForm() const override { return FormOf<typename T::mapped_type>(); }
  std::vector<std::pair<const void*, const void*>> Entries(const void* map) const override {
    std::vector<std::pair<const void*, const void*>> entries;
    entries.reserve(static_cast<const T*>(map)->size());
    for (auto& [key, value] : *static_cast<const T*>(map)) entries.emplace_back(&key, &value);
    return entries;
  }
  void ReadEntry(void* map, const Json& name, const Json& value, JsonReader& reader) const override {
    Key key{};
    if (reader.Read(key, name)) reader.Read((*static_cast<T*>(map))[std::move(key)], value);
  }
  void Clear(void* map) const override { static_cast<T*>(map)->clear(); }
};

template <class T, class M>
std::size_t OffsetOf(M T::* member) {
  // The compiler's ABI keeps a pointer to a data member as its offset.
  static_assert(sizeof member == sizeof(std::size_t));
  return std::bit_cast<std::size_t>(member);
}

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
  return Field(declared, GivenName(member, declared), OffsetOf<T, M>(member), &FormOf<M>);
}

template <class T, template <class...> class List, class... Described>
RecordForm RecordFormOf(List<Described...>) {
  Dialect dialect{};
  if constexpr (requires { Dialect{T::dialect}; }) dialect = T::dialect;
  std::vector<Field> fields;
  fields.reserve(sizeof...(Described));
  (fields.push_back(FieldFor<T>(Described::pointer, Described::name)), ...);
  return RecordForm(std::move(fields), dialect);
}

template <class E, template <class...> class List, class... Described>
std::vector<EnumForm::Enumerator> EnumeratorsOf(List<Described...>) {
  return {{Described::name, static_cast<int64_t>(Described::value)}...};
}

template <class E>
EnumFormOf<E> MakeEnumForm() {
  std::vector<EnumForm::Enumerator> enumerators;
  if constexpr (boost::describe::has_describe_enumerators<E>::value) {
    enumerators = EnumeratorsOf<E>(boost::describe::describe_enumerators<E>());
  }
  if constexpr (requires { TextsOf(E{}); }) {
    const EnumTexts texts = TextsOf(E{});
    return EnumFormOf<E>(std::move(enumerators), &texts);
  } else {
    return EnumFormOf<E>(std::move(enumerators), nullptr);
  }
}

template <class T>
auto MakeForm() {
  if constexpr (HasOwnForm<T>) {
    return OwnForm<T>();
  } else if constexpr (std::is_enum_v<T>) {
    return MakeEnumForm<T>();
  } else if constexpr (IsRecord<T>) {
    using namespace boost::describe;
    return RecordFormOf<T>(describe_members<T, mod_public | mod_inherited>());
  } else if constexpr (IsMap<T>) {
    return MapFormOf<T>();
  } else if constexpr (IsSet<T>) {
    return SetFormOf<T>();
  } else if constexpr (IsMaybe<T>) {
    return MaybeFormOf<T>();
  } else {
    static_assert(!std::same_as<T, std::vector<bool>>, "its items have no address: take std::deque<bool>");
    static_assert(IsList<T>, "describe this type with BOOST_DESCRIBE_STRUCT or give it a JsonForm");
    return ListFormOf<T>();
  }
}

}  // namespace forms

template <class T>
const Form& FormOf() {
  static const auto form = forms::MakeForm<T>();
  return form;
}

// These serve the templates below.
std::string WriteValue(const Form& form, const void* value, const Dialect& dialect);
Json ValueToJson(const Form& form, const void* value, const Dialect& dialect);
Problems ReadValue(const Form& form, void* value, std::string_view text, const Dialect& dialect);
Problems FillValue(const Form& form, void* value, const Json& json, const Dialect& dialect);

template <class T>
std::string WriteText(const T& value, const Dialect& dialect) {
  return WriteValue(FormOf<T>(), &value, dialect);
}

template <class T>
Reading<T> ReadText(std::string_view text, const Dialect& dialect) {
  Reading<T> reading;
  reading.problems = ReadValue(FormOf<T>(), &reading.value, text, dialect);
  return reading;
}

template <class T>
Reading<T> FromJson(const Json& json, const Dialect& dialect) {
  Reading<T> reading;
  reading.problems = FillValue(FormOf<T>(), &reading.value, json, dialect);
  return reading;
}

template <class T>
Problems Fill(T& value, const Json& json, const Dialect& dialect) {
  return FillValue(FormOf<T>(), &value, json, dialect);
}

template <class E>
std::string EnumText(E value) {
  return static_cast<const EnumForm&>(FormOf<E>()).TextOf(static_cast<int64_t>(value));
}

template <class E>
std::optional<E> EnumFromText(std::string_view text) {
  const auto number = static_cast<const EnumForm&>(FormOf<E>()).FromText(text);
  return number ? std::optional(static_cast<E>(*number)) : std::nullopt;
}

template <class T>
const std::vector<Field>& FieldsOf() {
  return static_cast<const RecordForm&>(FormOf<T>()).Fields();
}

template <class T>
void JsonWriter::Write(const T& value, Json& json) const {
  FormOf<T>().Write(&value, json, *this);
}

template <class T>
bool JsonReader::Read(T& value, const Json& json) {
  return Read(FormOf<T>(), &value, json);
}

}  // namespace base
