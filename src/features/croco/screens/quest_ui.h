// Opens the windows of one quest. Each opening answers false when nothing opened.
#pragma once

#include "features/croco/terms.h"
#include "features/croco/wire/quest_balance.h"
#include "features/events/screens/events_ui.h"

namespace croco {

class CrocoQuestEvent;
class CrocoQuestPausePopupVc;
struct CrocoQuestEventScreenSettings;

class CrocoQuestUi {
 public:
  CrocoQuestUi(CrocoQuestEvent& event, bool withFade) : _event(event), _withFade(withFade) {}

  std::string_view DeclineReason() const;  // why its screen may not be tried; empty when it may
  bool TryOpenEventScreen(const std::string& placement, bool isFromWinScreen = false);
  bool TryOpenEventScreenFromPreWin(Action onDone);
  bool OpenEventScreenForDebug();
  void CloseEventScreen();

  bool OpenPausePopup(const std::string& placement, Action onOpen = {}, Action onClosed = {},
                      bool isAnimated = true);
  void ClosePausePopup();  // if it is this quest's
  bool OpenTutorial(int index = 0, Action onClosed = {}, bool isAnimated = true);
  bool OpenFinishPopupLose(events::CommonPopupSettings popup);
  bool OpenRewardPopup(events::CommonPopupSettings popup, const Rewards& rewards, int startIndex = 0);

 private:
  bool OpenScreen(CrocoQuestEventScreenSettings settings);
  std::vector<events::CommonPage> PagesFor(const Rewards& rewards) const;
  std::string TextOf(std::string_view key) const;

  CrocoQuestEvent& _event;
  bool _withFade;
  base::Ref<CrocoQuestPausePopupVc> _pausePopup;
};

}  // namespace croco
