// A stamp on a postcard, which represents one level. When the level is completed, the stamp disappears and
// uncovers part of the picture.
#pragma once

#include <functional>
#include <vector>

#include "engine/controls/button.h"
#include "engine/scene/layout.h"
#include "features/seasons/wire/stage_based_progress.h"
#include "ui/controls/radial_progress_bar.h"

namespace seasons {

struct PostcardLevelViewDifficultySetting {
  int Difficulty = 0;
  base::Colour BackgroundColor{0, 0, 0, 0};
  base::Colour MainColor{0, 0, 0, 0};
  base::Colour ProgressBackgroundColor{0, 0, 0, 0};
  void Describe(engine::Fields& fields);  // Fields: difficulty, background, main, progressBackground
};

struct PostcardLevelViewSettings {
  base::Vec2 IconUnlockedScale{1, 1};
  base::Vec2 IconInProgressScale{0.7f, 0.7f};
  float SelectedAnimationScale = 0.8f;
  float SelectedAnimationDuration = 0.6f;
  int SelectedItemDifficult = 0;  // the selected stamp uses the colours of this difficulty
  std::vector<PostcardLevelViewDifficultySetting> Difficulties;
  void Describe(engine::Fields& fields);
};

class PostcardLevelView final : public engine::Component {
 public:
  using OnClick = std::function<void(PostcardLevelView&)>;

  // Fields: body, border, background, icon, button, progressBar (a template), progressBarParent, settings
  void Describe(engine::Fields& fields) override;
  void OnColoursChanged() override { ShowColours(); }

  void Initialize(LiveOpsLevel level, engine::Node& card, OnClick onLevelClick);
  void Select(bool isSelected);
  void Resize(base::Vec2 cellSize);

  const LiveOpsLevel& Level() const { return _level; }
  engine::Node& Card() const { return *_card; }
  bool IsNewLevel() const { return !_progressBar; }  // also true for locked and completed levels
  // Returns the progress ring, or the icon if the level has no progress.
  engine::Node& IconOrProgressRing() const { return _progressBar ? _progressBar->node() : _icon->node(); }
  float CellScale() const { return _body->Scale().y; }

 private:
  base::Vec2 UnselectedScale() const {
    return IsNewLevel() ? _settings.IconUnlockedScale : _settings.IconInProgressScale;
  }
  void ShowColours();

  base::Ref<engine::Node> _body;
  base::Ref<engine::Node> _border;
  base::Ref<engine::Image> _background;
  base::Ref<engine::Image> _icon;
  base::Ref<engine::Button> _button;
  engine::Template _progressBarTemplate;
  base::Ref<engine::Node> _progressBarParent;
  PostcardLevelViewSettings _settings;

  LiveOpsLevel _level;
  base::Ref<engine::Node> _card;
  base::Ref<ui::RadialProgressBar> _progressBar;
  bool _isSelected = false;
  engine::Tween _pulse;  // runs while the stamp is selected
};

}  // namespace seasons
