// The support desk: its help centre, the player's requests, and how many answers are unread. Every screen of
// it gets what other modules have set as parameters, the player's groups in tests among them.
#pragma once

#include "base/terms/constants.h"
#include "core/services/initialize.h"
#include "platform/native/vard_dispatcher.h"

namespace platform {

class VardZendesk final : public core::EInitializeBase {
 public:
  // `abGroupsField`: the desk's field for the groups.
  explicit VardZendesk(std::int64_t abGroupsField = base::DeploymentSettings::ZendeskAbGroups)
      : _abGroupsField(abGroupsField) {}

  int MessagesCount() const { return _messagesCount; }
  base::Signal<int> UpdateMessagesCount;
  base::Signal<> ZendeskClosed;  // Android never tells

  // These throw ENotInitializedException before the desk has been started. On Android it has one look,
  // whatever the theme.
  void ShowUserTickets(int themeId = 0);
  void ShowHelpCenter(int themeId = 0);
  void RequestUnreadMessagesCount();

  void SetCustomParameter(std::string key, std::string value);

 private:
  void OnInitialize() override;
  void CheckInitialized() const;
  void Show(std::string_view screen) const;
  void SetAbGroups(const std::vector<std::string>& groups);

  std::int64_t _abGroupsField;
  core::Json::Object _customKeys;  // texts, in the order in which they came
  int _messagesCount = 0;
  bool _isRequested = false;
  NativeListener _native;
  base::Subscription _abFound;
  base::Subscription _abGroups;
};

}  // namespace platform
