/*
 * Wraps another process delegate and hands video, purchase and store queries straight on to it.
 * Translations are the exception: they come from the engine's texts in the current context, so the
 * wrapped delegate's own GetTranslation isn't reached through this one.
 */
#pragma once
#include <memory>
#include <utility>

#include "base/context.h"
#include "campaigns/popups/process_delegate.h"
#include "engine/texts/texts.h"

namespace campaigns {

// The host's answers, with the game's own texts.
class LiveOpsLocalizationProxyProcessDelegate final : public ILiveOpsProcessDelegate {
 public:
  explicit LiveOpsLocalizationProxyProcessDelegate(std::shared_ptr<ILiveOpsProcessDelegate> processDelegate)
      : processDelegate_(std::move(processDelegate)) {}

  bool HasCachedRewardedVideo() override { return processDelegate_->HasCachedRewardedVideo(); }
  base::Task<bool> MakePurchase(ShopItem item) override { return processDelegate_->MakePurchase(std::move(item)); }
  LiveOpsStoreProductMetadata GetStoreProductMetadata(const std::string& storeProductId) override {
    return processDelegate_->GetStoreProductMetadata(storeProductId);
  }
  // A key without a translation gives an empty string, never an empty optional or the key itself.
  std::string GetTranslation(const std::string& key) override {
    return base::Context::Current().Get<engine::Texts>().Translate(key).value_or("");
  }

 private:
  std::shared_ptr<ILiveOpsProcessDelegate> processDelegate_;
};

}  // namespace campaigns
