#include "features/croco/screens/pause_popup.h"

#include "engine/draw/image.h"
#include "features/croco/quest_event.h"
#include "features/events/screens/event_bound.h"
#include "ui/themes/theme_manager.h"

namespace croco {

namespace {
constexpr const char* PauseScreenType = "g_event_pause";
}

void CrocoQuestPausePopupVc::Describe(engine::Fields& fields) {
  CardPopup::Describe(fields);
  fields("picture", _content);
  fields("timer", _timer);
}

void CrocoQuestPausePopupVc::Open(CrocoQuestPausePopupSettings settings) {
  _event = std::move(settings.Ev);
  events::analytics::Screen(_event->Meta(), PauseScreenType, settings.Placement);
  events::BindToEvent(node(), *_event);
  _content->SetPicture(ui::ThemeManager::FindThemedPicture(_event->Packs().Screen.PausePopupContent));
  _timer->OnShow(*_event);
  settings.Card.ScreenId = ScreenIds::Pause;
  OpenCard(std::move(settings.Card));
}

void CrocoQuestPausePopupVc::OnButtonClicked() {
  if (_event) events::analytics::ScreenAction(_event->Meta(), PauseScreenType, events::ScreenActionType::ok);
  RequestButtonSound();
  ClosePopUp();
}

}  // namespace croco
