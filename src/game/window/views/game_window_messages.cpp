#include "game/window/views/game_window_messages.h"

namespace game {

void GameWindowMessages::Describe(engine::Fields& fields) {
  fields("startMessage", StartMessage);
  fields.Optional("crocoQuestMessage", CrocoQuestStartMessage);
  fields("streakMessage", AutocompletePopup);
  fields("infoMessage", InfoMessage);
  fields("pausedPopup", PausedPopup);
}

bool GameWindowMessages::CloseTop() const {
  for (const auto& message : {StartMessage, CrocoQuestStartMessage, AutocompletePopup}) {
    if (!message || !message->IsShown()) continue;
    message->Close();
    return true;
  }
  if (!InfoMessage->IsShown()) return false;
  InfoMessage->Close();
  return true;
}

void GameWindowMessages::CloseForRotation() const {
  for (const auto& message : {StartMessage, CrocoQuestStartMessage})
    if (message) message->Close();
  InfoMessage->Close();  // the cell that it points at has moved
}

bool GameWindowMessages::IsStartMessageShown() const {
  return StartMessage->IsShown() || (CrocoQuestStartMessage && CrocoQuestStartMessage->IsShown());
}

void GameWindowMessages::Move(base::Vec2 boardCentre, base::Vec2 startPosition) const {
  if (AutocompletePopup->IsShown()) AutocompletePopup->SetPosition(boardCentre);
  for (const auto& message : {StartMessage, CrocoQuestStartMessage})
    if (message && message->IsShown()) message->SetPosition(startPosition);
}

void GameWindowMessages::SetStartArrowsVisible(bool areVisible) const {
  for (const auto& message : {StartMessage, CrocoQuestStartMessage})
    if (message) message->SetArrowVisible(areVisible);
}

}  // namespace game
