// What screens of timed events share.
#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "ui/stagework/container.h"

namespace ui {

// A sign on an event's screen: it hangs on the "left", on the "right" or at the "top".
class IBadge {
 public:
  virtual ~IBadge() = default;
  virtual std::string Orientation() const = 0;
  // Null if there is no such place.
  virtual void SetParent(engine::SceneObject* parent) = 0;
};

// Hangs badges where they belong.
class BadgesLayout : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> leftLayoutGroup, rightLayoutGroup, top;

  void Add(IBadge& badge) const;
};
BOOST_DESCRIBE_STRUCT(BadgesLayout, (engine::Component), (leftLayoutGroup, rightLayoutGroup, top))

// Can be touched only while it is open.
class BaseEventView : public stagework::Screen {
 public:
  base::Task<> OpenAsync();
  base::Task<> CloseAsync();

 private:
  bool isOpen_ = false;
};
BOOST_DESCRIBE_STRUCT(BaseEventView, (stagework::Screen), ())

// A data asset that finds values by their keys.
template <class TKey, class TValue>
struct BaseKeyValueContainer {
  struct KeyValueConfig {
    TKey key;
    TValue value;
  };
  std::vector<KeyValueConfig> configs;

  // The first one; an empty value if there is none.
  TValue Get(const TKey& key) const {
    const auto found = std::ranges::find(configs, key, &KeyValueConfig::key);
    return found == configs.end() ? TValue() : found->value;
  }
};

}  // namespace ui
