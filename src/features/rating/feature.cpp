#include "features/rating/feature.h"

#include "features/rating/rate_us_controller.h"
#include "game/core/play/level_events_provider.h"
#include "platform/services/vard_utils.h"

namespace rating {

void RegisterTypes(engine::Types& types) {
  types.Add<RateUsWindowView, ui::BaseWindowView>("RateUsWindowView");
}

void Bind(core::Binding& project) {
  using engine::LoadRecord;
  auto& store = project.Get<core::IDataProvider>();
  auto& remote = project.Get<core::IConfigController>();
  auto& native = project.Bind<NativeRateUsProviderAndroid>(project.Get<platform::VardUtils>());
  auto& logic =
      project.Bind<RateUsLogicController>(RateUsLogicController::Services{store, remote, native},
                                          LoadRecord<RateUsConfig>(project.engine, "config/rating/prompt"));
  project.Listen(project.Get<game::LevelEventsProvider>().LevelFinished,
                 [&logic](bool isWin, const auto&...) {
                   logic.RegisterEvent(isWin ? RateEventType::Success : RateEventType::Failure);
                 });
  auto& texts = project.Bind<RateUsLocalizationFacade>(
      RateUsLocalizationFacade::Services{
          project.engine, store, remote, project.Get<content::ResourcesProvider>(),
          project.Get<ui::ILanguageDetector>(), project.Get<ui::LocalizationController>(),
          project.Get<ui::FontsController>(), logic},
      LoadRecord<ui::FontsControllerSettings>(project.engine, "config/rating/fonts"),
      LoadRecord<ui::CultureInfoConfig>(project.engine, "config/separators"));
  auto& rating = project.Bind<RateUsController>(
      RateUsController::Services{logic, native, texts, project.Bind<RateUsUiAdapter>()});
  project.services.BindExisting<menu::IRatingPrompt>(rating);
  project.Get<menu::WinScreenPopups>().Add(
      [&rating] { return std::make_unique<RateUsWinScreenPopup>(rating); });
}

}  // namespace rating
