/*
 * Keeps the list of server links in the services of the project context, and answers each query by
 * searching this list for the module name.
 */
#include "content/network/server_settings.h"

#include "core/services/project_context.h"

namespace content {

using ServerLinks = ServerSettings::ServerLinks;

void ServerSettings::Init(ServerLinks links) {
  auto* boundLinks = core::ProjectContext::GetInstance<ServerLinks>();
  // The first call binds a list, and later calls assign to the same one. Pointers from
  // GetLinkObject() don't keep their links alive, so don't store them across a call of Init().
  if (!boundLinks)
    boundLinks = &core::ProjectContext::Current()->Services().Bind(std::make_unique<ServerLinks>());
  *boundLinks = std::move(links);
}

BaseServerLink* ServerSettings::Find(std::string_view moduleName) {
  for (const auto& link : core::ProjectContext::Get<ServerLinks>())
    if (link && link->ModuleName() == moduleName) return link.get();
  return nullptr;
}

std::optional<std::string> ServerSettings::GetLink(std::string_view moduleName) {
  // A missing link gives std::nullopt, which callers can tell apart from a link with an empty
  // address.
  const BaseServerLink* link = Find(moduleName);
  return link ? std::optional(link->GetLink()) : std::nullopt;
}

int ServerSettings::GetTimeout(std::string_view moduleName) {
  const BaseServerLink* link = Find(moduleName);
  return link ? link->GetTimeout() : -1;
}

std::optional<std::vector<int>> ServerSettings::GetRequestDelays(std::string_view moduleName) {
  const BaseServerLink* link = Find(moduleName);
  return link ? std::optional(link->GetRequestDelays()) : std::nullopt;
}

}  // namespace content
