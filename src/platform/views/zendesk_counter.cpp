#include "platform/views/zendesk_counter.h"

#include "core/services/project_context.h"
#include "platform/services/vard_zendesk.h"

namespace platform {

void ZendeskCounter::Describe(engine::Fields& fields) {
  fields("badge", _badge);
  fields("text", _text);
}

void ZendeskCounter::OnEnable() {
  if (auto* zendesk = core::ProjectContext::GetInstance<VardZendesk>())
    _countUpdated = zendesk->UpdateMessagesCount.Subscribe([this](int count) { Show(count); });
  Refresh();
}

void ZendeskCounter::OnFocus(bool hasFocus) {
  if (hasFocus) Refresh();
}

void ZendeskCounter::Refresh() {
  auto* zendesk = core::ProjectContext::GetInstance<VardZendesk>();
  if (zendesk && zendesk->IsInitialized()) zendesk->RequestUnreadMessagesCount();
  Show(zendesk ? zendesk->MessagesCount() : 0);
}

void ZendeskCounter::Show(int count) {
  if (!_badge || !_text) return;
  _badge->SetActive(count > 0);
  _text->SetText(count > 0 && count <= MaxVisibleValue ? std::to_string(count) : "");
}

}  // namespace platform
