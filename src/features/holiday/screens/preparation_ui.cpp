#include "features/holiday/screens/preparation_ui.h"

#include "core/services/project_context.h"
#include "features/events/screens/common_popups.h"
#include "features/events/screens/events_ui.h"
#include "features/holiday/preparation_controller.h"
#include "features/holiday/screens/event_screen.h"
#include "ui/sound/playback_controller.h"
#include "ui/windows/windows_manager.h"

namespace holiday {

using events::EventPackageType;

bool IsEventScreenOnTop(const events::EventsController& framework) {
  return events::IsOnTop<EventPreparationScreenController>(framework.Ui().GetWindowsManager());
}

bool IsEventPopupOnTop(const events::EventsController& framework) {
  return events::IsOnTop<events::CommonFinishPopupVc, events::CommonTutorialPopupVc>(
      framework.Ui().GetWindowsManager());
}

// --- windows

bool PreparationUi::OpenEventScreen(const std::string& placement, bool returnToWinScreen) {
  const EventPreparationData* resources = _event.Packs().GetResourcesData();
  if (!resources || !_event.HasBalance()) return false;
  _event.TryUpdateBalance();
  if (!CheckBalance(*resources)) return false;
  // Load the banner pack, because it contains the click sound. This is only necessary if the player has
  // opened the event through a link.
  _event.Packs().GetBannerData();
  ui::WindowsManager* windows = _event.Windows();
  const EventPreparationScreenUiSettings settings{.Event = _event.Shared<PreparationEvent>(),
                                                  .Data = resources,
                                                  .Placement = placement,
                                                  .ReturnToWinScreen = returnToWinScreen};
  return windows && windows->Open<EventPreparationScreenController>(settings);
}

bool PreparationUi::CheckBalance(const EventPreparationData& resources) const {
  if (!_event.HasBalance()) return false;
  const std::string errors = FindErrors(*_event.SegmentBalance(), resources.FieldSettings.AllIds());
  if (errors.empty()) return true;
  _event.Packages().Report(EventPackageType::Levels, events::ExceptionReason::invalid_value, "balance",
                           " error:" + errors);
  return false;
}

bool PreparationUi::OpenTutorialPopup(int startIndex) {
  const EventPreparationData* resources = _event.Packs().GetResourcesData();
  if (!resources) return false;
  events::CommonPagedPopupSettings settings{
      .Popup = {.Title = Text("um_holiday_tutorial_title"), .SoundClick = GetClickSound()},
      .ButtonNext = Text("um_holiday_tutorial_continue"),
      .ButtonDone = Text("um_holiday_ok"),
      .StartIndex = startIndex};
  for (const std::string& page : resources->TutorialPages) settings.Pages.push_back({engine::Template(page)});
  return _event.OpenTutorialPopup(std::move(settings));
}

bool PreparationUi::OpenFinishWinPopup(const std::string& placement, events::Action onPopupClosed) {
  const EventPreparationData* resources = _event.Packs().GetResourcesData();
  if (!resources) return false;
  return OpenFinishPopup({.Popup = {.Title = Text("um_holiday_finish_title"),
                                    .OpenPlacement = placement,
                                    .OnClosed = std::move(onPopupClosed)},
                          .Text = Text("um_holiday_finish_text"),
                          .Content = engine::Template(resources->FinishWinContent)});
}

bool PreparationUi::OpenFinishLosePopup(const std::string& placement, events::Action onPopupClosed) {
  const EventPreparationData* resources = _event.Packs().GetResourcesData();
  if (!resources || IsEventScreenOnTop(_event.Framework())) return false;
  return OpenFinishPopup({.Popup = {.Title = Text("um_holiday_title"),
                                    .OpenPlacement = placement,
                                    .OnClosed = std::move(onPopupClosed)},
                          .Text = Text("um_holiday_completed_time_is_up"),
                          .Timer = Text("um_holiday_completed_title"),
                          .Content = engine::Template(resources->FinishLoseContent)});
}

bool PreparationUi::OpenFinishPopup(events::CommonFinishPopupSettings settings) {
  if (IsEventPopupOnTop(_event.Framework())) return false;
  settings.Button = Text("um_holiday_ok");
  settings.Popup.SoundClick = GetClickSound();
  return _event.Framework().Ui().OpenCommonFinish(_event, std::move(settings));
}

std::string PreparationUi::Text(std::string_view key) const {
  return _event.Assets().Text(key);
}

// --- sounds

void PreparationUi::PlayClickSound() const {
  const auto& overridingSound = _event.Controller().Settings().OverrideClickSoundId;
  if (!overridingSound) return _event.Assets().PlaySound("um_ev_preparation_click");
  if (auto* playback = core::ProjectContext::GetInstance<ui::PlaybackController>())
    playback->PlaySound(*overridingSound);
}

events::Action PreparationUi::GetClickSound() const {
  return [event = _event.Shared<PreparationEvent>()] { event->Ui().PlayClickSound(); };
}

void PreparationUi::PlayAnimationSound() const {
  _event.Assets().PlaySound("um_ev_preparation_animation");
}

void PreparationUi::StopAllSounds() {
  if (auto* playback = core::ProjectContext::GetInstance<ui::PlaybackController>()) playback->StopAllSounds();
}

}  // namespace holiday
