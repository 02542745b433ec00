#include "content/network/server_settings.h"

#include "core/services/project_context.h"

namespace content {

BaseServerLink* ServerLinks::Find(std::string_view moduleName) const {
  for (const auto& link : Links)
    if (link && link->ModuleName() == moduleName) return link.get();
  return nullptr;
}

std::optional<std::string> ServerLinks::GetLink(std::string_view moduleName) const {
  const BaseServerLink* link = Find(moduleName);
  return link ? std::optional(link->GetLink()) : std::nullopt;
}

int ServerLinks::GetTimeout(std::string_view moduleName) const {
  const BaseServerLink* link = Find(moduleName);
  return link ? link->GetTimeout() : -1;
}

std::optional<std::vector<int>> ServerLinks::GetRequestDelays(std::string_view moduleName) const {
  const BaseServerLink* link = Find(moduleName);
  return link ? std::optional(link->GetRequestDelays()) : std::nullopt;
}

void ServerSettings::Init(ServerLinks links) {
  auto* boundLinks = core::ProjectContext::GetInstance<ServerLinks>();
  if (!boundLinks)
    boundLinks = &core::ProjectContext::Current()->Services().Bind(std::make_unique<ServerLinks>());
  *boundLinks = std::move(links);
}

const ServerLinks& ServerSettings::Links() {
  return core::ProjectContext::Get<ServerLinks>();
}

}  // namespace content
