// Opens the windows of one croco quest. Functions that open a window return false if no window was opened.
#pragma once

#include "features/croco/terms.h"
#include "features/events/screens/events_ui.h"

namespace croco {

class CrocoQuestEvent;
class CrocoQuestPausePopupVc;
struct CrocoQuestEventScreenSettings;

class CrocoQuestUi {
 public:
  CrocoQuestUi(CrocoQuestEvent& event, bool withFade) : _event(event), _withFade(withFade) {}

  // Returns why the event screen can't be opened, or an empty string if nothing was found. Lost quests and
  // missing packages are checked by TryOpenEventScreen().
  std::string_view FindOpeningError() const;
  bool TryOpenEventScreen(const std::string& placement, bool isFromWinScreen = false);
  bool TryOpenEventScreenFromPreWin(Action onDone);
  bool OpenEventScreenForDebug();
  void CloseEventScreen();

  bool OpenPausePopup(const std::string& placement, Action onOpen = {}, Action onClosed = {},
                      bool isAnimated = true);
  void ClosePausePopup();  // does nothing if the open popup belongs to another quest
  bool OpenTutorial(int startIndex = 0, Action onClosed = {}, bool isAnimated = true);
  bool OpenFinishPopupLose(events::CommonPopupSettings popup);
  bool OpenRewardPopup(events::CommonPopupSettings popup, std::span<const events::EventsReward> rewards,
                       int startIndex = 0);

 private:
  bool OpenScreen(CrocoQuestEventScreenSettings settings);
  std::string GetText(std::string_view key) const;

  CrocoQuestEvent& _event;
  bool _withFade;
  base::Ref<CrocoQuestPausePopupVc> _pausePopup;
};

}  // namespace croco
