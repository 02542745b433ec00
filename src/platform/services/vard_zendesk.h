// Opens the screens of customer support, and provides the number of unread replies. When a screen opens, it
// sends the player's A/B test groups and any parameters that other code has set.
#pragma once

#include "base/terms/constants.h"
#include "core/services/initialize.h"
#include "platform/native/vard_dispatcher.h"

namespace platform {

class VardZendesk final : public core::EInitializeBase {
 public:
  // `abGroupsField` is the id of the form field for A/B test groups.
  explicit VardZendesk(std::int64_t abGroupsField = base::DeploymentSettings::ZendeskAbGroups)
      : _abGroupsField(abGroupsField) {}

  int MessagesCount() const { return _messagesCount; }
  base::Signal<int> UpdateMessagesCount;
  base::Signal<> ZendeskClosed;  // never raised on Android

  // Until the service is ready, the functions for tickets, the help centre and unread messages throw
  // ENotInitializedException. `themeId` has no effect on Android.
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
  core::Json::Object _customParameters;  // strings, in the order in which they were first set
  int _messagesCount = 0;
  bool _isCountRequested = false;
  NativeListener _native;
  base::Subscription _abControllerCallback;
  base::Subscription _groupsSubscription;
};

}  // namespace platform
