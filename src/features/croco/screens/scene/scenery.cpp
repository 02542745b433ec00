#include "features/croco/screens/scene/scenery.h"

#include "core/device/screen_utils.h"

namespace croco {

using core::ScreenUtils;

void CrocoQuestEventScreenFinishChest::ShowChestAnimation(Action onDone) {
  _onDone = std::move(onDone);
  if (!RaiseEvent("open")) OnCue("done");
}

bool CrocoQuestEventScreenFinishChest::OnCue(std::string_view key) {
  if (key != "done") return false;
  const Action onDone = std::exchange(_onDone, nullptr);
  if (onDone) onDone();
  return true;
}

// --- sky, shore and water

void CrocoQuestEventScreenBackground::Describe(engine::Fields& fields) {
  fields("sky", _sky);
  fields("shore", _finishSection);
  fields("water", _tiledWater);
  fields("chestHolder", _chestHolder);
  fields("tabletCloud", _tabletClouds);
}

void CrocoQuestEventScreenBackground::Configure(const engine::Template& chest,
                                                const AnimatedPiece::SoundPlayer& playSound) {
  _chestHolder->DestroyChildren();
  _chest = chest.Make<CrocoQuestEventScreenFinishChest>(*_chestHolder);
  _chest->SetSoundPlayer(playSound);
  for (const auto& cloud : _tabletClouds) cloud->SetActive(ScreenUtils::IsTablet());
}

void CrocoQuestEventScreenBackground::SetSkyHeight(float height) {
  _sky->SetActive(height > 0);
  _sky->SetSize(engine::Axis::Vertical, height);
  _finishSection->SetY(-height);
  _tiledWater->SetUpperRightOffset({_tiledWater->UpperRightOffset().x, -height - _finishSection->Size().y});
}

}  // namespace croco
