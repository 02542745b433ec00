#include "game/flow/start/difficulty_ladder.h"

#include "core/services/project_context.h"
#include "game/levels/level_data_utils.h"

namespace game {

namespace {
int StepsAboveEvil(LevelsPack pack) {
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
  Arrange(core::ProjectContext::Get<LevelDataUtils>().GetLevelsPack());
}

void UnlockDifficultyPopupLastItemHelper::Arrange(LevelsPack pack) {
  const int steps = StepsAboveEvil(pack);
  _evilLineObject->SetActive(steps > 0);
  _extremeObject->SetActive(steps > 0);
  _extremeLineObject->SetActive(steps > 1);
  _legendObject->SetActive(steps > 1);
  _evilImage->SetPicture(steps > 0 ? _innerSprite : _lastSprite);
  _extremeImage->SetPicture(steps > 1 ? _innerSprite : _lastSprite);
  _legendImage->SetPicture(_lastSprite);
}

}  // namespace game
