#include "features/seasons/screens/popups/finish_popup.h"

#include <array>

#include "engine/canvas/groups.h"
#include "engine/engine.h"
#include "features/seasons/live_ops_controller.h"
#include "features/seasons/screens/live_ops_localization.h"
#include "features/seasons/screens/popups/finish_pictures.h"
#include "ui/windows/windows_manager.h"

namespace seasons {

namespace {
ui::FinishPopupSettings CreateFinishPopup(EventFinishStatus status) {
  using LiveOpsLocalization::GetTranslationWithFix;
  using Keys = LiveOpsLKeys;
  constexpr std::array ScreenIds{"all_finished_event_popup", "partially_finished_event_popup",
                                 "nothing_finished_event_popup"};  // indexed by EventFinishStatus
  const char* screenId = ScreenIds.at(static_cast<std::size_t>(status));
  if (status == EventFinishStatus::All)
    return {.Card = {.ScreenId = screenId, .Title = GetTranslationWithFix(Keys::liveops_completed_title)},
            .Text = GetTranslationWithFix(Keys::liveops_completed_text),
            .ButtonCaption = GetTranslationWithFix(Keys::liveops_completed_button_ok)};
  return {.Card = {.ScreenId = screenId, .Title = GetTranslationWithFix(Keys::liveops_end_nexttime_title)},
          .Text = GetTranslationWithFix(Keys::liveops_end_nexttime_text2),
          .ButtonCaption = GetTranslationWithFix(Keys::liveops_end_nexttime_button),
          .TimerText = GetTranslationWithFix(Keys::liveops_end_nexttime_text1)};
}

void SetFinishContent(ui::FinishPopupSettings& popup, const std::shared_ptr<LiveOpsEvent>& event,
                      const EventFinishedPopUpSettings& settings) {
  const auto items = event->Assets().Load<LiveOpsFinishPopupItems>();
  if (!items) return;
  const auto& setup = items->GetTemplateAndOffset(settings.FinishStatus, settings.EventType);
  popup.Content = setup.Template;
  popup.FillContent = [event, topPadding = setup.OffsetBefore](engine::Node& content) {
    if (auto* column = content.Parent()->Get<engine::Column>()) {
      engine::LinearLayoutSettings columnSettings = column->Settings();
      columnSettings.padding.top = topPadding;
      column->SetSettings(columnSettings);
    }
    if (auto* layout = content.Get<LiveOpsFinishLayoutBase>()) layout->Show(*event);
  };
}
}  // namespace

void LiveOpsFinishPopupItems::ElementSetup::Describe(engine::Fields& fields) {
  fields("template", Template);
  fields("offsetBefore", OffsetBefore);
}

void LiveOpsFinishPopupItems::Describe(engine::Fields& fields) {
  fields("eventIcon", EventIcon);
  fields("medals", Medals);
}

auto LiveOpsFinishPopupItems::GetTemplateAndOffset(EventFinishStatus status, LiveOpsEventType type) const
    -> const ElementSetup& {
  const bool isPostcardEventWon = status == EventFinishStatus::All && type == LiveOpsEventType::postcard;
  return isPostcardEventWon ? Medals : EventIcon;
}

// --- the popup

void EventFinishedPopUpVc::Open(EventFinishedPopUpSettings settings) {
  const bool isEventWon = settings.FinishStatus == EventFinishStatus::All;
  const PopupType popupType = isEventWon ? PopupType::g_event_win : PopupType::g_event_time_over;
  const base::Ref controller(LiveOpsController::Instance());
  const EventTag tag = controller->CurrentTag();
  LiveOpsAnalytics::ReportPopupOpened(tag, popupType, OpenPlacement::g_startscreen);

  ui::FinishPopupSettings popup = CreateFinishPopup(settings.FinishStatus);
  if (const auto event = controller->CurrentEvent()) SetFinishContent(popup, event, settings);
  popup.OnButton = [tag, popupType] { LiveOpsAnalytics::ReportPopupClosed(tag, popupType, CloseAction::ok); };
  popup.Card.ClickSound = [controller] { controller->PlaySound(SoundPlacement::ButtonClick); };
  // Finishing the event destroys this window, so the callback must not use it.
  const auto finishEvent = [&engine = engine(), controller, id = tag.Id,
                            callback = std::move(settings.Callback)] {
    if (!controller || engine.IsQuitting()) return;
    controller->SetEventFinished(id);
    ui::Run(callback);
  };
  popup.Card.OnClosed = finishEvent;
  OpenFinish(std::move(popup));
}

void EventFinishedPopUpVc::ClosePopUp() {
  constexpr bool opensPreviousWindow = false;
  Manager().Close<EventFinishedPopUpVc>(opensPreviousWindow);
}

}  // namespace seasons
