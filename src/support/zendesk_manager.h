#pragma once
#include <boost/describe/class.hpp>

#include "foundation/i_data_source.h"
#include "support/help_desk.h"
#include "support/i_zendesk_manager.h"
#include "support/ticket_fields.h"

namespace analytics {
class IAnalytics;
}

namespace support {

struct UserCredentials {
  std::optional<std::string> name;
  std::optional<std::string> email;
};
BOOST_DESCRIBE_STRUCT(UserCredentials, (), (name, email))

struct ZendeskConstants {
  static constexpr auto LogTag = "Zendesk";
  static constexpr auto TemplateName = "Zendesk";
  static constexpr auto DataPath = "Zendesk/ZendeskData.json";
};

// Opens the help desk, and tells it who asks.
class VelmorZendeskManager final : public IVelmorZendeskManager {
 public:
  using Credentials = std::optional<support::UserCredentials>;
  using DataSource = foundation::IMutableDataSource<Credentials>;

  VelmorZendeskManager(foundation::ILoggerFactory& loggerFactory, DataSource& credentials,
                       ZendeskFieldsProvider& fieldsProvider, analytics::IAnalytics& analytics,
                       sdk::SupportProvider& provider);

  // Not while it only sends a rating: whoever has just complained may want help.
  bool IsOpened() const override { return desk_ && !desk_->IsHidden(); }
  const Credentials& UserCredentials() const { return userCredentials_; }
  void SetUserCredentials(Credentials credentials);
  // While support is closed there is nobody to forget.
  void DeleteUserInfo();

  // Both end when the screen has been asked to open.
  base::Task<> OpenSupportTicket();
  base::Task<> OpenHelpCenter() override;
  void AddCustomField(const std::string& title, ZendeskFieldsProvider::Getter getter) {
    fieldsProvider_.AddCustomField(title, std::move(getter));
  }
  void SendZendeskFeedback(std::string feedback, std::string rating) override;

 private:
  // Nothing without a template.
  engine::Ref<HelpDesk> NewDesk();
  // False if there is none.
  base::Task<bool> Ready(engine::Ref<HelpDesk> desk);
  void OnSupportOpened(HelpDesk& desk);
  std::vector<sdk::SupportField> CustomFields(const HelpDesk& desk) const;
  void CloseDesk();
  base::Task<> SendFeedback(std::string feedback, std::string rating);

  foundation::ILogger& logger_;
  DataSource& credentials_;
  ZendeskFieldsProvider& fieldsProvider_;
  analytics::IAnalytics& analytics_;
  sdk::SupportProvider& provider_;
  Credentials userCredentials_;
  std::shared_ptr<Letter> letter_ = std::make_shared<Letter>();
  engine::Ref<HelpDesk> desk_;
};

}  // namespace support
