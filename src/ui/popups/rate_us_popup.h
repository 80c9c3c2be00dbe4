#pragma once
#include <functional>
#include <memory>

#include "engine/scene/component.h"
#include "ui/popups/popup.h"

namespace ui {

// Asks for a review in the store.
class INativeReviewPlugin {
 public:
  virtual ~INativeReviewPlugin() = default;
  // Calls back once when that is over, whether or not there is a review now. Nobody needs to wait for it.
  virtual void RequestReview(std::function<void()> completeCallback) = 0;
};

// Hears the system's answer, which is sent to the scene object of this name. Each request has an object of its own; the
// oldest gets the next answer.
class NativeReviewCallback : public engine::Component {
 public:
  base::Event<> completed;

  void OnComplete() { completed(); }
};
BOOST_DESCRIBE_STRUCT(NativeReviewCallback, (engine::Component), ())

class AndroidNativeReviewPlugin : public INativeReviewPlugin {
 public:
  void RequestReview(std::function<void()> completeCallback) override;
};

// Where there is no store: it is over at once.
class NativeReviewPlugin : public INativeReviewPlugin {
 public:
  static std::shared_ptr<INativeReviewPlugin> Create() { return std::make_shared<AndroidNativeReviewPlugin>(); }
  void RequestReview(std::function<void()> completeCallback) override {
    if (completeCallback) completeCallback();
  }
};

// The store's own question for a review, as a popup. It has no screen of ours.
class RateUsPopup : public Popup {
 public:
  static constexpr auto PopupName = "Rate_Us";

  RateUsPopup(ConfigSource* popupConfigDataSource, foundation::ILoggerFactory& loggerFactory,
              std::shared_ptr<INativeReviewPlugin> nativeReviewPlugin)
      : Popup(popupConfigDataSource),
        nativeReviewPlugin_(std::move(nativeReviewPlugin)),
        logger_(GetPopupsLogger<RateUsPopup>(loggerFactory)) {}

  std::string Name() const override { return PopupName; }
  foundation::ILogger& Logger() const override { return logger_; }
  base::Task<> Show(std::string source) override;

 private:
  std::shared_ptr<INativeReviewPlugin> nativeReviewPlugin_;
  foundation::ILogger& logger_;
};

}  // namespace ui
