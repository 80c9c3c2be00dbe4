/*
 * Shows the support screens from an engine template, and sends ratings through a desk that stays
 * hidden. Both ways go through NewDesk, which replaces whatever is in desk_, so a single desk is
 * kept; the caller then waits in Ready before it asks for a screen. The desk reports back through
 * the events joined in NewDesk: opening fills in the user and the ticket fields, closing ends in
 * CloseDesk. The credentials are loaded at construction and saved on each change, while letter_ is
 * handed to one desk after another.
 */
#include "support/zendesk_manager.h"

#include "analytics/i_analytics.h"
#include "analytics/i_event_names.h"
#include "base/number_format.h"
#include "engine/engine.h"
#include "engine/i_resources.h"

namespace support {

VelmorZendeskManager::VelmorZendeskManager(foundation::ILoggerFactory& loggerFactory, DataSource& credentials,
                                           ZendeskFieldsProvider& fieldsProvider, analytics::IAnalytics& analytics,
                                           sdk::SupportProvider& provider)
    : logger_(loggerFactory.GetLogger<VelmorZendeskManager>(
          {foundation::LoggingConstants::SdkTag, ZendeskConstants::LogTag})),
      credentials_(credentials),
      fieldsProvider_(fieldsProvider),
      analytics_(analytics),
      provider_(provider),
      userCredentials_(credentials.Load().result) {}

// ---- Who asks

void VelmorZendeskManager::SetUserCredentials(Credentials credentials) {
  userCredentials_ = std::move(credentials);
  credentials_.Save(userCredentials_);
}

void VelmorZendeskManager::DeleteUserInfo() {
  if (!desk_) return;
  provider_.user = std::nullopt;
  letter_->SetEmail("");
  SetUserCredentials(std::nullopt);
}

void VelmorZendeskManager::OnSupportOpened(HelpDesk& desk) {
  const auto has = [](const std::optional<std::string>& text) { return text && !text->empty(); };
  const auto& known = userCredentials_;
  // An earlier user is kept, and a half-known one is not passed on: an email with an empty name
  // leaves the provider without a user.
  if (!provider_.user && known && has(known->email) && has(known->name))
    provider_.user = sdk::SupportUser{*known->email, *known->name};
  desk.customFields = CustomFields(desk);
}

std::vector<sdk::SupportField> VelmorZendeskManager::CustomFields(const HelpDesk& desk) const {
  const auto& resources = base::Context::Current().Get<engine::IResources>();
  return Translate(fieldsProvider_.GetFields(), resources.LoadText(desk.ticketFields), logger_);
}

// ---- The desk

engine::Ref<HelpDesk> VelmorZendeskManager::NewDesk() {
  // The earlier desk goes even if the template turns out to be missing, so after a failure desk_
  // is empty.
  CloseDesk();
  auto& engine = engine::Engine::Current();
  if (!engine.Templates().Has(ZendeskConstants::TemplateName)) {
    if (auto* error = logger_.Error())
      error->Log("The support template failed to load. It must exist, properly configured, among the app's templates.");
    return nullptr;
  }
  auto& desk = engine.Templates().Instantiate(ZendeskConstants::TemplateName, engine.Scene().Root()).Get<HelpDesk>();
  desk.Connect(provider_, *letter_);
  // The closure keeps the two bare pointers, so the texts must outlive the desk, as literals do.
  const auto report = [this](const char* screen, const char* element) {
    return [this, screen, element] { analytics_.SendScreenInteractionEvent(std::nullopt, screen, element); };
  };
  desk.supportOpened.SubscribeForever([this, &desk] { OnSupportOpened(desk); });
  desk.requestOpened.SubscribeForever(report("Settings", "support"));
  desk.requestSent.SubscribeForever(report(analytics::VelmorScreenNames::Zendesk, "support_send"));
  desk.helpCenterOpened.SubscribeForever(report("Settings", "FAQ"));
  desk.closed.SubscribeForever([this] { CloseDesk(); });
  return desk_ = desk;
}

void VelmorZendeskManager::CloseDesk() {
  if (desk_) desk_->Object().Destroy();
  desk_ = nullptr;
}

base::Task<bool> VelmorZendeskManager::Ready(engine::Ref<HelpDesk> desk) {
  if (!desk) co_return false;
  const auto status = co_await desk->Initialised();
  // A failed start is logged but does not hold back the screen: the answer is still true.
  auto* error = status == HelpDesk::Status::Initialised ? nullptr : logger_.Error();
  if (error) error->Log("Failed to initialize zendesk. Current status is " + base::EnumText(status));
  co_return true;
}

base::Task<> VelmorZendeskManager::OpenSupportTicket() {
  const auto desk = NewDesk();
  if (co_await Ready(desk)) desk->OpenRequest("");
}

base::Task<> VelmorZendeskManager::OpenHelpCenter() {
  const auto desk = NewDesk();
  if (co_await Ready(desk)) desk->OpenHelpCenter();
}

// ---- Ratings

void VelmorZendeskManager::SendZendeskFeedback(std::string feedback, std::string rating) {
  Detach(SendFeedback(std::move(feedback), std::move(rating)));
}

base::Task<> VelmorZendeskManager::SendFeedback(std::string feedback, std::string rating) {
  const auto opened = OpenHelpCenter();
  // Read before the first wait: OpenHelpCenter has to have run as far as NewDesk by now, so that
  // the desk can be hidden at once. Without a template there is no desk, and the rating is not
  // sent.
  const auto desk = desk_;
  if (!desk) co_return;
  desk->Hide();
  co_await opened;
  const auto answer = co_await provider_.CreateRequest({.subject = "Velmor rating feedback [" + rating + "]",
                                                        .commentBody = std::move(feedback),
                                                        .customFields = CustomFields(*desk)});
  if (auto* info = logger_.Info())
    info->Log("Support request sent! Error status: '" + base::BoolText(answer.isError) + "', message: '" +
              (answer.isError ? answer.body : "") + "'");
  // While the request was under way another desk may have taken its place, and that one must stay
  // open.
  if (desk && desk == desk_) desk->Close();
}

}  // namespace support
