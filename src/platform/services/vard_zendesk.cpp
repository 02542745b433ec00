/*
 * Keeps the parameters for customer support and the last known number of unread replies. A/B
 * groups and other parameters are collected by SetCustomParameter() and sent as JSON when Show()
 * opens a screen. The number is requested from the native module and arrives later as an event,
 * which stores it and raises UpdateMessagesCount.
 */
#include "platform/services/vard_zendesk.h"

#include <algorithm>
#include <utility>

#include "base/text.h"
#include "core/services/project_context.h"
#include "platform/analytics/vardimont_analytics.h"
#include "platform/native/android_invoker.h"
#include "platform/services/vard_ab_controller.h"

namespace platform {

namespace {
constexpr AndroidModule ZendeskModule = AndroidModule::Zendesk;
constexpr int UnknownCount = -1;
}  // namespace

void VardZendesk::OnInitialize() {
  // Subscribing covers later changes, and the direct call below sets the groups that are already
  // known.
  _abControllerCallback = core::ProjectContext::AddCallback([this](IVardAbController& ab) {
    _groupsSubscription = ab.ActualGroupsUpdated.Subscribe(
        [this](const std::vector<std::string>& groups) { SetAbGroups(groups); });
    SetAbGroups(ab.ActualGroups());
  });
  _native.On("ETicketsCountUpdated", [this](const core::Json& data) {
    // Cleared before the checks, so that even an unusable answer allows a new request.
    _isCountRequested = false;
    if (!data.IsInteger()) return;
    const std::int64_t count = *data.AsInteger();
    // An unknown count, or one too large for an int such as 5000000000, leaves the last count in
    // place and raises no signal.
    if (count == UnknownCount || !std::in_range<int>(count)) return;
    _messagesCount = static_cast<int>(count);
    UpdateMessagesCount.Invoke(_messagesCount);
  });
  AndroidInvoker::CallStatic(ZendeskModule, "Initialize");
  SetInitialized();
  // Must follow SetInitialized(), or CheckInitialized() would throw.
  RequestUnreadMessagesCount();
}

void VardZendesk::CheckInitialized() const {
  if (!IsInitialized()) throw core::ENotInitializedException("VardZendesk");
}

void VardZendesk::SetAbGroups(const std::vector<std::string>& groups) {
  // Groups "a" and "b" are stored as "a,b" under the field's id, replacing the previous list.
  SetCustomParameter(std::to_string(_abGroupsField), base::Join(groups, ","));
}

// Can be called before the service is ready, since it only changes the stored list. An existing
// key keeps its position.
void VardZendesk::SetCustomParameter(std::string key, std::string value) {
  value = VardimontAnalytics::RemoveInvalidJsonFieldSymbols(value);
  const auto existing = std::ranges::find(_customParameters, key, &core::Json::Object::value_type::first);
  if (existing == _customParameters.end())
    _customParameters.emplace_back(std::move(key), std::move(value));
  else
    existing->second = std::move(value);
}

void VardZendesk::Show(std::string_view screen) const {
  CheckInitialized();
  const auto json = VardimontAnalytics::DictionaryToJson(_customParameters);
  // `screen` is also the name of the native function. If there is no JSON to send, an empty value
  // is passed.
  AndroidInvoker::CallStatic(ZendeskModule, screen, json ? NativeValue(*json) : NativeValue());
}

void VardZendesk::ShowUserTickets(int) {
  Show("ShowUserTickets");
}

void VardZendesk::ShowHelpCenter(int) {
  Show("ShowHelpCenter");
}

void VardZendesk::RequestUnreadMessagesCount() {
  CheckInitialized();
  if (_isCountRequested) return;
  // Set before the call, so that further requests are skipped until ETicketsCountUpdated arrives.
  _isCountRequested = true;
  AndroidInvoker::CallStatic(ZendeskModule, "CheckTickets");
}

}  // namespace platform
