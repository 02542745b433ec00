#include "features/croco/screens/debug_panel.h"

#include "engine/text/text.h"
#include "features/croco/quest_event.h"
#include "ui/controls/vard_button.h"

namespace croco {

void CrocoQuestEventScreenDebug::Describe(engine::Fields& fields) {
  fields("group", _group);
  fields("id", _id);
  fields("next", _moveNextButton);
  fields("all", _moveAllLevelsButton);
  fields("allButOne", _moveAllLevelsMinusOneButton);
  fields("lose", _moveLoseButton);
  fields("dim", _buttonAlpha);
}

void CrocoQuestEventScreenDebug::Subscribe(CrocoQuestEvent& event, const Action& onMoved) {
  constexpr float dimmedAlpha = 0.3f;
  CrocoQuestEventProgressController& progress = event.Progress();
  const CrocoQuestEventData& questData = progress.EventData();
  const auto winLevelsUpTo = [&progress, &questData, onMoved](std::uint32_t level) {
    for (std::uint32_t won = questData.ProgressActual.LevelsFinished; won < level; ++won)
      progress.FinishLevel();
    onMoved();
  };
  const auto loseLevel = [&progress, onMoved] {
    if (progress.IsComplete()) return;
    progress.LoseLevel();
    onMoved();
  };
  const auto toggleDimming = [this] {
    const bool isDimmed = _group->Alpha() < 1;
    _group->SetAlpha(isDimmed ? 1 : dimmedAlpha);
  };
  _id->SetText(std::to_string(event.EventId()));
  _clicks.Add(_moveNextButton,
              [winLevelsUpTo, &questData] { winLevelsUpTo(questData.ProgressActual.LevelsFinished + 1); });
  _clicks.Add(_moveAllLevelsButton,
              [winLevelsUpTo, &questData] { winLevelsUpTo(questData.GameplayData.LevelsTotal); });
  _clicks.Add(_moveAllLevelsMinusOneButton,
              [winLevelsUpTo, &questData] { winLevelsUpTo(questData.GameplayData.LevelsTotal - 1); });
  _clicks.Add(_moveLoseButton, loseLevel);
  _clicks.Add(_buttonAlpha, toggleDimming);
}

}  // namespace croco
