#pragma once

#include <string_view>
#include <variant>

#include "base/record_json.h"

// One of several records, told apart in JSON by their member "type":
//
//   struct Circle {
//     static constexpr std::string_view type = "circle";
//     float radius = 1;
//   };
//   using Shape = std::variant<UnknownShape, Circle, Square>;
//
// The first one has no type of its own: every other text, or none, reads as it.

namespace base {

namespace forms {

template <class T>
concept IsKind = requires { std::string_view(T::type); };

std::string_view KindIn(const Json& record);
void PutKind(Json& record, std::string_view kind);

}  // namespace forms

template <class Unknown, forms::IsKind... Kinds>
struct JsonForm<std::variant<Unknown, Kinds...>> {
  using Variant = std::variant<Unknown, Kinds...>;

  static void Write(const Variant& variant, Json& json, const JsonWriter& writer) {
    const auto write = [&]<class T>(const T& record) {
      writer.Write(record, json);
      if constexpr (forms::IsKind<T>) forms::PutKind(json, T::type);
    };
    std::visit(write, variant);
  }
  static void Read(Variant& variant, const Json& json, JsonReader& reader) {
    const auto kind = forms::KindIn(json);
    variant.template emplace<0>();
    (void)((kind == Kinds::type && (variant.template emplace<Kinds>(), true)) || ...);
    std::visit([&](auto& record) { reader.Read(record, json); }, variant);
  }
};

}  // namespace base
