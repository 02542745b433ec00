/*
 * Fits the top of a list of difficulties to the level pack in use. On creation it asks for the
 * current pack, shows or hides the extreme and legend entries with their lines, and gives the
 * hardest visible entry the closing picture.
 */
#include "features/unlock/screens/difficulty_ladder.h"

#include "core/services/project_context.h"
#include "game/levels/difficulty/level_data_utils.h"

namespace unlock {

using game::LevelsPack;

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
  ShowDifficultiesOf(core::ProjectContext::Get<game::LevelDataUtils>().GetLevelsPack());
}

void UnlockDifficultyPopupLastItemHelper::ShowDifficultiesOf(LevelsPack pack) {
  const bool hasLegend = pack == LevelsPack::IosAbDiff7;
  // A pack with legend also counts as having extreme, so legend never appears without the entry
  // below it. For DefaultExtreme, evil gets the inner picture and extreme the last one.
  const bool hasExtreme = hasLegend || pack == LevelsPack::DefaultExtreme || pack == LevelsPack::IosAbDiff6;
  _evilLineObject->SetActive(hasExtreme);
  _extremeObject->SetActive(hasExtreme);
  _extremeLineObject->SetActive(hasLegend);
  _legendObject->SetActive(hasLegend);
  _evilImage->SetPicture(hasExtreme ? _innerSprite : _lastSprite);
  _extremeImage->SetPicture(hasLegend ? _innerSprite : _lastSprite);
  _legendImage->SetPicture(_lastSprite);
}

}  // namespace unlock
