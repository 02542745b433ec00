#include "core/settings/zendesk_helper.h"

#include "core/services/project_context.h"
#include "core/settings/global_settings_file.h"

namespace core {

bool ZendeskHelper::MyTicketsButtonActive() {
  const auto* settings = ProjectContext::GetInstance<GlobalSettingsSerializationController>();
  return settings && settings->IsZendeskMyTicketsButtonActive() == 1;
}

void ZendeskHelper::SetMyTicketsButtonActive(bool isActive) {
  if (auto* settings = ProjectContext::GetInstance<GlobalSettingsSerializationController>())
    settings->SetIsZendeskMyTicketsButtonActive(isActive ? 1 : 0);
}

}  // namespace core
