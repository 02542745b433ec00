// A stamp on a postcard: one level, in the colours of its difficulty. A complete one has gone, and shows its
// piece of the picture.
#pragma once

#include <functional>
#include <vector>

#include "engine/controls/button.h"
#include "engine/scene/layout.h"
#include "features/seasons/wire/progress.h"
#include "ui/controls/radial_progress_bar.h"

namespace seasons {

struct PostcardLevelViewDifficultySetting {
  int Difficulty = 0;
  base::Colour BackgroundColor{0, 0, 0, 0};
  base::Colour MainColor{0, 0, 0, 0};
  base::Colour ProgressBackgroundColor{0, 0, 0, 0};
  void Describe(engine::Fields& fields);  // difficulty, background, main, progressBackground
};

struct PostcardLevelViewSettings {
  base::Vec2 IconUnlockedScale{1, 1};
  base::Vec2 IconInProgressScale{0.7f, 0.7f};
  float SelectedAnimationScale = 0.8f;
  float SelectedAnimationDuration = 0.6f;
  int SelectedItemDifficult = 0;  // whose colours the chosen one has
  std::vector<PostcardLevelViewDifficultySetting> Difficulties;
  void Describe(engine::Fields& fields);
};

class PostcardLevelView final : public engine::Component {
 public:
  using OnClick = std::function<void(PostcardLevelView&)>;

  // body, border, background, icon, button, progressBar (a template), progressBarParent, settings
  void Describe(engine::Fields& fields) override;
  void OnColoursChanged() override { ShowColours(); }

  void Initialize(LiveOpsLevel level, engine::Node& card, OnClick onLevelClick);
  void Select(bool isSelected);
  void Resize(base::Vec2 cell);

  const LiveOpsLevel& Level() const { return _level; }
  engine::Node& Card() const { return *_card; }
  bool IsNewLevel() const { return !_progressBar; }
  engine::Node& Mark() const {
    return _progressBar ? _progressBar->node() : _icon->node();
  }  // its ring, or its icon
  float CellScale() const { return _body->Scale().y; }

 private:
  base::Vec2 RestingScale() const {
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
  engine::Tween _pulse;  // while it is the chosen one
};

}  // namespace seasons
