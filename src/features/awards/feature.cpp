#include "features/awards/feature.h"

#include "features/awards/awards_manager.h"
#include "features/awards/awards_manager_setup.h"
#include "platform/services/vard_ab_controller.h"
#include "ui/texts/localization_controller.h"

namespace awards {

namespace {
constexpr AwardsManagerSettings ShippedSettings{
    .Options = ActiveOptions::All, .EnabledSwipes = true, .ShowNewAwardsBadges = true};
}

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding& project) {
  auto made = std::make_unique<AwardsManager>();
  made->Init({project.engine,
              project.Get<core::IDataProvider>(),
              project.Get<core::ApplicationFolders>(),
              {project.Get<content::ENetwork>(), project.Get<content::ServerAddresses>(),
               project.Get<content::IApplication>(), project.Get<ui::LocalizationController>(),
               project.Get<platform::IVardAbController>()}},
             ShippedSettings);
  project.services.BindWithImplementation<menu::IAwardsManager>(std::move(made));
}

}  // namespace awards
