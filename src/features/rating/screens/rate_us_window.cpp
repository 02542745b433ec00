#include "features/rating/screens/rate_us_window.h"

#include "core/services/project_context.h"
#include "ui/sound/playback_controller.h"
#include "ui/windows/windows_manager.h"

namespace rating {

using core::ProjectContext;

void RateUsWindowView::Describe(engine::Fields& fields) {
  BaseWindowView::Describe(fields);
  fields("yes", YesButton);
  fields("no", NoButton);
}

void RateUsWindowView::SetLocalization(ui::LocalizationController& localization, ui::FontsController& fonts) {
  for (auto* text : node().GetAllInChildren<ui::LocalizedText>()) text->SetControllers(localization, fonts);
}

void RateUsWindowController::Open(RateUsWindowSettings settings) {
  _settings = std::move(settings);
  RateUsLocalizationFacade& facade = *_settings.LocalizationFacade;
  facade.SelectLocalizationController();
  View().SetLocalization(facade.CurrentController(), facade.CurrentFontsController());
  if (_settings.SortingOrder != 0) View().node().SetOrder(_settings.SortingOrder);
}

// Mirrors the window if its text is Arabic. The game itself may use another language.
void RateUsWindowController::ApplyLocalization(const std::string&) {
  View().node().SetScale({_settings.LocalizationFacade->CurrentController().IsArabic() ? -1.0f : 1.0f, 1});
}

void RateUsWindowController::OnSubscribe() {
  SubscribeToButton(*View().YesButton, _settings.OnYes);
  SubscribeToButton(*View().NoButton, _settings.OnNo);
}

void RateUsWindowController::SubscribeToButton(ui::VardButton& button,
                                               const RateUsWindowSettings::ButtonCallback& callback) {
  View().KeepWhileOpen(button.Subscribe([callback, placement = _settings.Placement] {
    callback(placement);
    ProjectContext::Get<ui::PlaybackController>().PlaySound("rate_us_click");
  }));
}

void RateUsUiAdapter::OpenPopup(RateUsWindowSettings settings) {
  ProjectContext::Get<ui::WindowsManager>().Open<RateUsWindowController>(std::move(settings), ui::AsPopup);
}

void RateUsUiAdapter::ClosePopup() {
  auto& windows = ProjectContext::Get<ui::WindowsManager>();
  if (windows.IsOpened<RateUsWindowController>()) windows.Close<RateUsWindowController>();
}

}  // namespace rating
