/*
 * Shows the consent form and sends its answer to a scene object. The stored text also decides
 * whether players have to be asked again.
 */
#include "sdk/consent_platform.h"

#include "base/attempt.h"
#include "engine/engine.h"
#include "engine/i_preferences.h"
#include "sdk/consent_form.h"

namespace sdk {

namespace {

engine::IPreferences& Preferences() { return base::Context::Current().Get<engine::IPreferences>(); }

void Answer(const std::string& text) {
  engine::Engine::Current().SendMessage("GoogleCMPCallback", "OnFormPresentationFinished", text);
}

}  // namespace

std::shared_ptr<IConsentPlatform> IConsentPlatform::Simulated() { return std::make_shared<SimulatedConsentPlatform>(); }

bool SimulatedConsentPlatform::ConsentRequired() { return !Preferences().HasKey(AnswerKey); }

void SimulatedConsentPlatform::ShowPopup() {
  const bool isOpen = base::Attempt("the form of the consent platform", [] {
    auto& form = engine::Instantiate("ConsentForm", engine::Engine::Current().Scene().Root()).Get<ConsentForm>();
    form.answered.SubscribeForever([](const std::string& text) {
      // Closing the form gives an empty text: it is passed on but not stored, so a first-time
      // player is asked again.
      if (!text.empty()) Preferences().SetString(AnswerKey, text);
      Answer(text);
    });
  });
  // Without a form there is no event to wait for, so the empty answer comes from here.
  if (!isOpen) Answer("");
}

}  // namespace sdk
