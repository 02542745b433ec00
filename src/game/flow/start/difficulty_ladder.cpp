#include "game/flow/start/difficulty_ladder.h"

#include "core/services/project_context.h"
#include "game/levels/level_data_utils.h"

namespace game {

namespace {
int CountStepsAboveEvil(LevelsPack pack) {
  if (pack == LevelsPack::IosAbDiff7) return 2;
  return pack == LevelsPack::DefaultExtreme || pack == LevelsPack::IosAbDiff6 ? 1 : 0;
}
}  // namespace

void UnlockDifficultyPopupLastItemHelper::Describe(engine::Fields& fields) {
  fields("extreme", _extremeObject);
  fields("legend", _legendObject);
  fields("evilLine", _evilLineObject);
  fields("extremeLine", _extremeLineObject);
  fields("evilImage", _evilImage);
  fields("extremeImage", _extremeImage);
  fields("legendImage", _legendImage);
  fields("inner", _innerSprite);
  fields("last", _lastSprite);
}

void UnlockDifficultyPopupLastItemHelper::OnCreate() {
  ShowSteps(core::ProjectContext::Get<LevelDataUtils>().GetLevelsPack());
}

void UnlockDifficultyPopupLastItemHelper::ShowSteps(LevelsPack pack) {
  const int stepsAboveEvil = CountStepsAboveEvil(pack);
  _evilLineObject->SetActive(stepsAboveEvil > 0);
  _extremeObject->SetActive(stepsAboveEvil > 0);
  _extremeLineObject->SetActive(stepsAboveEvil > 1);
  _legendObject->SetActive(stepsAboveEvil > 1);
  _evilImage->SetPicture(stepsAboveEvil > 0 ? _innerSprite : _lastSprite);
  _extremeImage->SetPicture(stepsAboveEvil > 1 ? _innerSprite : _lastSprite);
  _legendImage->SetPicture(_lastSprite);
}

}  // namespace game
