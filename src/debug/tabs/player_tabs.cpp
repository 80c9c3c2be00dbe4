// What the player has and feels, and how the faces at the table behave.
#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>

#include "base/number_format.h"
#include "base/record_json.h"
#include "debug/rows.h"
#include "debug/tabs/tabs.h"
#include "device/haptics/haptic_feedback_manager.h"
#include "leaderboards/leaderboards.h"
#include "meta/progress/experience.h"

namespace debug {
namespace {

using device::HapticImpactType;

// These three name entries in the save that HapticTab reads and writes. Under a changed name the
// values saved before would no longer be found.
constexpr auto impactKey = "SelectedHapticImpactType";
constexpr auto amplitudeKey = "CustomVibrationAmplitude";
constexpr auto durationKey = "CustomVibrationDuration";

// A number in the save, shown as it is there.
template <class T>
Row Stored(game::ISave& save, std::string label, const char* key, T otherwise,
           ContentType type = ContentType::IntegerNumber) {
  // The value of otherwise is shown while the save lacks the key, but not written here: the save
  // changes when a number is typed. T follows otherwise, so 500 makes a field for int and 1.f one
  // for float. The callback keeps the bare key pointer, so pass a literal or another text that
  // lives as long as the rows.
  return Number<T>(
      std::move(label), base::FormatText("{0}", {save.Get<T>(key, otherwise)}),
      [&save, key](T value) { save.Set(key, value); }, type);
}

// A number that a command beside it takes.
Row Kept(std::string label, const std::shared_ptr<int>& number, std::string shown) {
  // Typing changes the shared number and nothing else; the button that holds the same pointer
  // reads it when tapped. The callback has its own copy of the pointer, so the number outlives the
  // function that made it.
  return Number(std::move(label), std::move(shown), [number](int value) { *number = value; });
}
Row Kept(std::string label, const std::shared_ptr<int>& number) {
  // Shows what the number starts with, such as "10" for one made with 10.
  return Kept(std::move(label), number, std::to_string(*number));
}

// All but the one that has a strength of its own.
std::vector<std::string> ImpactTypes() {
  std::vector<std::string> names;
  // Goes over the enumerators in the order in which they are described, so a new one appears
  // without a change here. HapticTab turns a place in this list back into a type by its name.
  boost::mp11::mp_for_each<boost::describe::describe_enumerators<HapticImpactType>>([&](auto type) {
    if (type.value != HapticImpactType::Custom) names.emplace_back(type.name);
  });
  return names;
}

}  // namespace

Elements ProfileTab(const DebugPanelContext& context) {
  const auto& experience = context.xpConfigManager;
  // With experience switched off the tab has no rows, and the config is not touched.
  if (!experience.Enabled()) return {};
  using meta::ItemTypes, meta::XpUtility;
  auto& inventory = context.inventory;
  const auto level = std::make_shared<int>(), amount = std::make_shared<int>();
  // The inventory holds a total of experience, not a level; the level is worked out from that
  // total and the config.
  const auto state = XpUtility::GetState(inventory.QuantityOf(ItemTypes::Xp), *experience.Config());
  // The lambdas reach by reference what lives in the context, but hold the shared numbers by
  // value, as the local pointers are gone once this function returns.
  return {
      Kept("Enter Level", level, std::to_string(state.level)),
      Button("SET XP LEVEL",
             [&, level] {
               inventory.Set(ItemTypes::Xp, 0);  // who follows the level hears only of a total that is new
               // The wanted level is turned into the total that belongs to it, since the total is
               // what is stored.
               inventory.Set(ItemTypes::Xp, XpUtility::TotalXpForLevel(*level, *experience.Config()));
             }),
      Kept("Enter XP to receive", amount),
      Button("ADD XP", [&, amount] { inventory.Receive(ItemTypes::Xp, *amount); }),
  };
}

Elements LeaderboardTab(const DebugPanelContext& context) {
  auto& leaderboards = context.leaderboards;
  // The buttons send these if nothing is typed. They are not read from the leaderboards, so after
  // a rebuild the fields show 10, 20 and 1 again, whatever was set.
  const auto reward250 = std::make_shared<int>(10), reward500 = std::make_shared<int>(20);
  const auto position = std::make_shared<int>(1);
  return {
      Kept("Enter 250 Game Score Reward", reward250),
      Button("SET 250 score game leaderboard reward",
             [&, reward250] { leaderboards.DebugSet250GameReward(*reward250); }),
      Kept("Enter 500 Game Score Reward", reward500),
      Button("SET 500 score game leaderboard reward",
             [&, reward500] { leaderboards.DebugSet500GameReward(*reward500); }),
      Kept("Set (FAKE) Position In Leaderboard next Win", position),
      Button("SET (FAKE) Position in leaderboard next win",
             [&, position] { leaderboards.DebugSetPositionAfterWin(*position); }),
  };
}

// Sets up two ways to play: a named impact, and a custom vibration made of amplitude and duration.
// Choices go to the save at once, and the play buttons read them back from there when tapped.
Elements HapticTab(const DebugPanelContext& context) {
  auto& save = context.save;
  auto& haptics = context.hapticManager;
  constexpr auto overrideKey = device::HapticFeedbackManager::OverrideKey;
  // A function and not a value, so that the play button takes the type saved last, not the one
  // from when the rows were built. ImpactLight is used until one is saved.
  const auto impact = [&save] { return save.Get(impactKey, HapticImpactType::ImpactLight); };
  const auto types = ImpactTypes();
  // The save holds a type but the dropdown wants a place, so the name is looked up: the first in
  // the list gives 0.
  const auto current = std::ranges::find(types, base::EnumText(impact())) - types.begin();
  // The default 0.5 here, and 500 for the duration, are repeated in the play button below. They
  // have to agree, or an untouched input would show something other than what is played.
  const auto amplitude = std::make_shared<ui::elements::Slider>(
      "Normalized amplitude. 1 means max vibration amplitude", 0, 1, save.Get(amplitudeKey, 0.5f),
      [&save](float value) { save.Set(amplitudeKey, value); });
  // Two decimals, so 0.5 shows as 0.50.
  amplitude->format = "{0:F2}";
  return {
      Toggle("Is Haptic overrides enabled", save.Get<bool>(overrideKey),
             [&save](bool isOn) { save.Set(overrideKey, isOn); }),
      Text("All impacts except custom"),
      Dropdown("ImpactTypes", types, int(current),
               [&save, types](int index) {
                 // The dereference needs a name that converts back, which holds as the names come
                 // from the enumerators themselves. types is captured by value, so that index and
                 // list still match when the callback runs.
                 save.Set(impactKey, *base::EnumFromText<HapticImpactType>(types.at(std::size_t(index))));
               }),
      Button("Play selected impact", [&haptics, impact] { haptics.TriggerImpact(impact()); }),
      Text("Custom vibration"),
      amplitude,
      Stored(save, "Vibration duration in milliseconds", durationKey, 500),
      Button("Play custom vibration",
             [&] { haptics.TriggerCustom(save.Get(durationKey, 500), save.Get(amplitudeKey, 0.5f)); }),
      Button("Stop all vibrations", [&haptics] { haptics.StopAll(); }),
  };
}

Elements PlayerIconsAnimations(const DebugPanelContext& context) {
  auto& save = context.save;
  // The numbers are what the fields show while the save lacks the key. The last is a float, so its
  // field can take a fraction; the four before it are whole numbers.
  return {
      Stored(save, "Trick Take Icon Animation Chance, in percents", "TakeWinCardsEmojiChance", 20),
      Stored(save, "Blink Icon Animation Chance, in percents", "BlinkEmojiChance", 20),
      Stored(save, "Blink Icon Animation Cooldown, in seconds", "BlinkEmojiCooldown", 15),
      Stored(save, "Blink Icon Animation check time, in seconds", "BlinkEmojiEndCooldown", 5),
      Stored(save, "Blink Icon `Animation Check tick time, in seconds float", "BlinkEmojiCheckTickTime", 1.f,
             ContentType::DecimalNumber),
  };
}

}  // namespace debug
