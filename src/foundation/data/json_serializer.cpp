/*
 * Turns parse problems into text for errors and logs, without the input that they quote.
 */
#include "foundation/data/json_serializer.h"

namespace foundation {

std::string JsonSerializer::Describe(const base::Problems& problems) {
  auto shown = problems;
  // Without the marker find gives npos, and min keeps the message whole.
  for (auto& problem : shown)
    problem.message.resize(std::min(problem.message.size(), problem.message.find("; last read")));
  return base::TextOf(shown);
}

}  // namespace foundation
