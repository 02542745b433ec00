// The background of the crocodiles' path: sky, water, and the far shore with the treasure chest.
#pragma once

#include "features/croco/screens/scene/animated_piece.h"
#include "features/croco/screens/scene/scene_settings.h"
#include "features/croco/terms.h"

namespace croco {

// The treasure chest on the far shore. Its layout defines the clip for the event "open", which must end with
// the cue "done".
class CrocoQuestEventScreenFinishChest final : public AnimatedPiece {
 public:
  void ShowChestAnimation(Action onDone);

 private:
  bool OnCue(std::string_view key) override;
  Action _onDone;
};

class CrocoQuestEventScreenBackground final : public engine::Component {
 public:
  // Fields: sky, shore, water, chestHolder, tabletCloud (list).
  void Describe(engine::Fields& fields) override;
  void Configure(const engine::Template& chest, const AnimatedPiece::SoundPlayer& playSound);
  void SetSkyHeight(float height);  // also moves the shore and the water, which lie below the sky
  CrocoQuestEventScreenFinishChest& Chest() const { return *_chest; }

 private:
  base::Ref<engine::Node> _sky;
  base::Ref<engine::Node> _finishSection;
  base::Ref<engine::Node> _tiledWater;
  base::Ref<engine::Node> _chestHolder;
  std::vector<base::Ref<engine::Node>> _tabletClouds;
  base::Ref<CrocoQuestEventScreenFinishChest> _chest;
};

}  // namespace croco
