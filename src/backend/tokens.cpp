/*
 * Reads back what Token::ToText writes, 36 characters of install id, a dot and Unix seconds, and
 * words the refusals of tokens.
 */
#include "backend/tokens.h"

#include "base/number_in.h"

namespace backend {

std::optional<Token> Token::Parse(std::string_view text) {
  constexpr std::size_t idLength = 36;
  // The length is checked first, so that the index stays inside the text.
  if (text.size() <= idLength || text[idLength] != '.') return std::nullopt;
  const auto seconds = base::NumberIn<std::int64_t>(text.substr(idLength + 1));
  if (!seconds) return std::nullopt;
  return Token{std::string(text.substr(0, idLength)), base::DateTime::FromUnixSeconds(*seconds)};
}

std::optional<Response> Token::Refuse(const std::string& text, const Options& options) {
  if (text.empty()) return Refusal(422, 2000, "The token is empty");
  const auto token = Parse(text);
  // A token given exactly at tokensSince still counts.
  if (token && token->given >= options.tokensSince) return std::nullopt;
  return Refusal(422, 2020, "The token is unknown");
}

Response Refusal(int status, int code, const std::string& message) {
  return Response::Json({{"code", code}, {"message", message}}, status);
}

}  // namespace backend
