#include "features/croco/screens/screen_pieces.h"

#include "core/device/screen_utils.h"
#include "engine/motion/animate.h"
#include "engine/text/text.h"
#include "features/croco/quest_event.h"
#include "ui/controls/vard_button.h"
#include "ui/windows/window.h"

namespace croco {

// --- opening and closing

void CrocoQuestEventScreenFader::Describe(engine::Fields& fields) {
  fields("cover", _cover);
  fields("hideTime", _hideFadeDuration);
  fields("hideEase", _hideFadeEase);
  fields("showTime", _showFadeDuration);
  fields("showEase", _showFadeEase);
}

void CrocoQuestEventScreenFader::PrepareToHide(bool useFader) {
  _tween.Kill();
  _cover->SetAlpha(1);
  _cover->node().SetActive(useFader);
}

void CrocoQuestEventScreenFader::LaunchHide(Action onComplete) {
  PrepareToHide(true);
  _tween = engine::FadeTo(*_cover, 0, _hideFadeDuration).SetEase(CreateCurve(_hideFadeEase));
  _tween.OnComplete([this, onComplete = std::move(onComplete)] {
    _cover->node().SetActive(false);
    ui::Run(onComplete);
  });
}

void CrocoQuestEventScreenFader::LaunchShow(Action onComplete) {
  PrepareToHide(true);
  _tween = engine::FadeTo(*_cover, 1, _showFadeDuration).From(0).SetEase(CreateCurve(_showFadeEase));
  _tween.OnComplete(std::move(onComplete));
}

void CrocoQuestEventScreenOpenAnimator::Describe(engine::Fields& fields) {
  fields("header", _header);
  fields("button", _button);
  fields("buttonYPhone", _finalButtonPositionYPhone);
  fields("buttonYTablet", _finalButtonPositionYTablet);
}

void CrocoQuestEventScreenOpenAnimator::ShowOpen(const OpeningAnimationSettings& settings) {
  const float finalButtonY =
      core::ScreenUtils::IsTablet() ? _finalButtonPositionYTablet : _finalButtonPositionYPhone;
  const base::Curve ease = CreateCurve(settings.ButtonHeaderShowEase);
  _button->node().SetY(finalButtonY - settings.ButtonShowOffset);
  engine::MakeSequence(*this)
      .Append(engine::FadeTo(*_header, 1, settings.HeaderShowDuration).From(0).SetEase(ease))
      .Insert(settings.ButtonShowDelay,
              engine::FadeTo(*_button, 1, settings.ButtonShowDuration).From(0).SetEase(ease))
      .Insert(settings.ButtonShowDelay,
              engine::MoveYTo(_button->node(), finalButtonY, settings.ButtonShowDuration).SetEase(ease));
}

// --- progress panel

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

// --- panel for developers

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
