#pragma once
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <string_view>

namespace device {

enum class HapticImpactType : std::int32_t {
  Selection,
  ImpactLight,
  ImpactMedium,
  ImpactHeavy,
  Success,
  Warning,
  Failure,
  Long,
  Custom,
  AvatarScroll,
  Trumpets
};
BOOST_DESCRIBE_ENUM(HapticImpactType, Selection, ImpactLight, ImpactMedium, ImpactHeavy, Success, Warning, Failure,
                    Long, Custom, AvatarScroll, Trumpets)

// What the game lets the player feel. Silent where the player or the device doesn't want it.
class IHapticFeedbackManager {
 public:
  virtual ~IHapticFeedbackManager() = default;

  virtual bool Enabled() const = 0;
  // By the name of the moment: "user_wins_trick". An unknown one does nothing.
  virtual void Trigger(std::string_view placement) = 0;
  virtual void TriggerImpact(HapticImpactType type) = 0;
  virtual void StopAll() = 0;
};

}  // namespace device
