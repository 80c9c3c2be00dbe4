// Feeds the record reader with whatever libFuzzer thinks of: build and run with
//
//   cmake --preset asan -DVELMOR_FUZZERS=ON && ninja -C build/asan record_fuzzer
//   build/asan/tools/record_fuzzer -max_len=400 -max_total_time=60

#include <cstdlib>
#include <map>

#include "base/date_time.h"
#include "base/decimal.h"
#include "base/event_value.h"
#include "base/json.h"
#include "base/ordered_map.h"

namespace {

enum class Seat { West, North };
BOOST_DESCRIBE_ENUM(Seat, West, North)

struct Everything {
  bool yes = false;
  int8_t tiny = 0;
  uint64_t large = 0;
  float share = 0;
  double ratio = 0;
  std::string text;
  Seat seat = Seat::West;
  base::DateTime date;
  base::Decimal price;
  std::optional<int> maybe;
  std::vector<Everything> list;
  std::map<int, Seat> map;
  base::OrderedMap<std::string, base::EventValue> values;
  std::unique_ptr<Everything> next;
  base::Json json;
  base::Extension more;
};
BOOST_DESCRIBE_STRUCT(Everything, (),
                      (yes, tiny, large, share, ratio, text, seat, date, price, maybe, list, map, values, next, json,
                       more))

}  // namespace

// What was read must be written to a text that reads as the same.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const std::string_view text(reinterpret_cast<const char*>(data), size);
  const auto first = base::ReadText<Everything>(text);
  const std::string written = base::WriteText(first.value);
  const auto second = base::ReadText<Everything>(written);
  if (!second || base::WriteText(second.value) != written) std::abort();
  return 0;
}
