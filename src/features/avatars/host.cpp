/*
 * Collects what AvatarsController needs in one setup object: the engine, the adapter and the modes
 * come from the caller, and the services are looked up in ProjectContext during the call.
 */
#include "features/avatars/host.h"

#include "core/services/project_context.h"
#include "platform/services/vard_ab_controller.h"
#include "ui/texts/localization_controller.h"

namespace avatars {

using core::ProjectContext;

AvatarsControllerSetup AvatarsControllerSetup::FromContainer(engine::Engine& engine, IAvatarsAdapter& adapter,
                                                             AvatarsModes modes) {
  // The setup keeps references, so these objects must outlive it. IsEnabledDefaultValue isn't set
  // and stays false, so avatars are off if the remote configuration has no value for them.
  return {.Engine = engine,
          .Folders = ProjectContext::Get<core::ApplicationFolders>(),
          .ConfigController = ProjectContext::Get<core::IConfigController>(),
          .Backend = {.network = ProjectContext::Get<content::ENetwork>(),
                      .addresses = ProjectContext::Get<content::ServerAddresses>(),
                      .application = ProjectContext::Get<content::IApplication>(),
                      .localization = ProjectContext::Get<ui::LocalizationController>(),
                      .groups = ProjectContext::Get<platform::IVardAbController>()},
          .AvatarsAdapter = adapter,
          .TabBarControllerTemplate = engine::Template("layouts/controls/tab_bar"),
          .Modes = modes};
}

}  // namespace avatars
