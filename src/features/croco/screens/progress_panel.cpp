#include "features/croco/screens/progress_panel.h"

#include "engine/text/text.h"
#include "features/croco/quest_event.h"

namespace croco {

void CrocoQuestEventScreenProgressPanel::Describe(engine::Fields& fields) {
  fields("levels", _levelText);
  fields("players", _playersText);
  fields("timer", _timer);
  fields("events", _events);
}

void CrocoQuestEventScreenProgressPanel::Show(CrocoQuestEvent& event) {
  Listen(_timer->Hidden, [this] { _events->InvokeEventByKey("untimed"); });
  _timer->OnShow(event);
}

void CrocoQuestEventScreenProgressPanel::SetData(CrocoQuestEvent& event,
                                                 const CrocoQuestEventTotalProgressData& progress) {
  constexpr std::string_view TextKey = "um_croco_progress_mask";
  const CrocoQuestEventGameplayData& gameplay = event.Progress().EventData().GameplayData;
  _levelText->SetText(event.GetProgressText(TextKey, progress.LevelsFinished, gameplay.LevelsTotal));
  _playersText->SetText(event.GetProgressText(TextKey, progress.PlayersAliveCount, gameplay.PlayersTotal));
}

}  // namespace croco
