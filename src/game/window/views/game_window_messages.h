// The messages that can appear over a running level.
#pragma once

#include "game/window/popups/info_message.h"
#include "game/window/popups/paused_popup.h"
#include "game/window/popups/popup_controller.h"

namespace game {

struct GameWindowMessages {
  base::Ref<PopupController> StartMessage;
  base::Ref<PopupController> CrocoQuestStartMessage;  // null if the layout omits it
  base::Ref<PopupController> AutocompletePopup;       // how many cells autocomplete has filled
  base::Ref<InfoMessageController> InfoMessage;
  base::Ref<PausedPopupController> PausedPopup;

  // Fields: startMessage, crocoQuestMessage, streakMessage, infoMessage, pausedPopup
  void Describe(engine::Fields& fields);

  // Features add their own messages to this node.
  engine::Node& Layer() const { return *InfoMessage->node().Parent(); }
  bool CloseTop() const;  // returns false if no message was open
  void CloseForRotation() const;
  bool IsStartMessageShown() const;
  // Moves the open messages after the layout has changed. `startPosition` is for those at the start of a
  // level.
  void Move(base::Vec2 boardCentre, base::Vec2 startPosition) const;
  // The arrows of the messages at the start of a level point at the sun in the background.
  void SetStartArrowsVisible(bool areVisible) const;
};

}  // namespace game
