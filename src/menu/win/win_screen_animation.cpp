#include "menu/win/win_screen_animation.h"

#include "core/device/screen_utils.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "menu/win/win_game_field_root.h"
#include "menu/win/win_screen_view.h"
#include "ui/windows/window_transitions.h"

namespace menu {

using base::Colour;

namespace {
constexpr float WinAnimationDuration = 0.6f;
constexpr base::Curve Standard = ui::AnimationCurves::DefaultCurve;

// The common parts of both opening animations.
class FlowBase : public IWinScreenAnimationFlow {
 public:
  FlowBase(WinScreenView& view, WinScreenAnimationDataProvider& data, ui::Action onDone)
      : _view(view), _data(data), _onDone(std::move(onDone)) {}
  ~FlowBase() override {
    _background.Kill();
    _main.Kill();
  }

 protected:
  void HideAll() const {
    for (const auto& group : {_data.Shadow, _data.BgCanvas, _data.ButtonsCanvas}) group->SetAlpha(0);
    _data.TitleText->SetColour(Colour::White().WithAlpha(0));
    _view.RaycastsEnable(false);
    _view.ClearPreviewData();
  }

  WinScreenView& _view;  // owns this object
  WinScreenAnimationDataProvider& _data;
  ui::Action _onDone;
  engine::Sequence _background;
  engine::Sequence _main;
};

// Moves the framed board to its position on the win screen. The frame first gets a new parent, without moving
// on the screen.
class WinScreenDefaultAnimation final : public FlowBase {
 public:
  WinScreenDefaultAnimation(WinScreenView& view, WinScreenAnimationDataProvider& data, WinGameFieldRoot* root,
                            ui::Action onDone)
      : FlowBase(view, data, std::move(onDone)), _root(root) {}

  void Prepare() override {
    if (!_root) return ui::Run(_onDone);
    HideAll();
    _data.BestScoreGroup->SetAlpha(0);
    _background = engine::MakeSequence(_view);
    _background.Append(engine::FadeTo(*_data.BgCanvas, 1, WinAnimationDuration).SetEase(Standard));
    if (auto* content = _view.ContentProvider().ActiveSpecificContent()) {
      content->Group().SetAlpha(0);
      _background.Join(engine::FadeTo(content->Group(), 1, WinAnimationDuration).SetEase(Standard));
    }
    if (!HasBoard()) return;

    engine::Node& preview = _view.LevelPreviewParent();
    preview.SetScale(_root->GetScaleParent(_view.PreviewHeight()));
    _root->OnBeforeWinAnimationInWinScreen(preview);
    _data.Shadow->node().SetPosition(_root->FieldRect().Position());
    if (!core::ScreenUtils::IsTablet())
      _background.Join(engine::ScaleTo(preview, preview.Scale() * ShrinksOnPhones, WinAnimationDuration)
                           .SetEase(Standard));
  }

  void Animate() override {
    if (!_root) return;
    _view.Particles().SetActive(true);
    const float start = HasBoard() ? FadesStartTime : 0;
    _main = engine::MakeSequence(_view);
    _main.Insert(ShadowFadeStartTime,
                 engine::FadeTo(*_data.Shadow, 1, ShadowFadeDurationTime).SetEase(Standard));
    const auto insert = [&](engine::Tween tween) { _main.Insert(start, tween.SetEase(Standard)); };
    engine::Node& preview = _view.LevelPreviewParent();
    insert(engine::FadeTo(*_data.ButtonsCanvas, 1, WinAnimationDuration));
    insert(engine::FadeTo(*_data.BestScoreGroup, 1, WinAnimationDuration));
    insert(engine::ColourTo(*_data.TitleText, Colour::White(), WinAnimationDuration));
    if (HasBoard()) insert(engine::MoveTo(_root->FieldRect(), {0, 0}, WinAnimationDuration));
    insert(engine::MoveTo(_data.Shadow->node(), {0, 0}, WinAnimationDuration));
    insert(engine::ScaleTo(preview, 1, WinAnimationDuration));
    insert(engine::MoveTo(preview, {0, 0}, WinAnimationDuration));
    _main.OnComplete(_onDone);
  }

 private:
  static constexpr float ShrinksOnPhones = 0.85f;
  static constexpr float ShadowFadeStartTime = 0.3f;
  static constexpr float ShadowFadeDurationTime = 0.3f;
  static constexpr float FadesStartTime = 1;

  bool HasBoard() const { return _view.PreviewHeight() > 0; }

  base::Ref<WinGameFieldRoot> _root;
};

class WinScreenExperienceAnimation final : public FlowBase {
 public:
  using FlowBase::FlowBase;

  void Prepare() override {
    HideAll();
    engine::LayoutElement& element = _view.ContentProvider().LayoutElement();
    _height = element.Minimum().y;
    if (auto* content = _view.ContentProvider().ActiveSpecificContent()) content->Group().SetAlpha(0);
    SetHeight(_data.ContentScroll->Size().y / 2);
    _background = engine::MakeSequence(_view);
    _background.Append(engine::FadeTo(*_data.BgCanvas, 1, WinAnimationDuration));
  }

  void Animate() override {
    constexpr float ContentFade = 0.4f;
    constexpr float OtherFades = 0.3f;
    constexpr float FaintContent = 0.3f;
    constexpr float SmallContent = 0.5f;
    _view.Particles().SetActive(true);
    engine::Node& block = _view.ContentProvider().LayoutElement().node();
    engine::Node& preview = _view.LevelPreviewParent();
    const float from = _view.ContentProvider().LayoutElement().Minimum().y;

    _main = engine::MakeSequence(_view);
    const auto insert = [&](const engine::Tween& tween) { _main.Insert(0, tween); };
    insert(engine::Animate(_view, from, _height, WinAnimationDuration, [this, &block](float height) {
      SetHeight(height);
      _data.Rays->SetParentPosition(block.WorldPosition());
    }));
    insert(engine::ScaleTo(block, block.Scale(), WinAnimationDuration)
               .From(block.Scale() * SmallContent)
               .SetEase(engine::Ease::InOutSine));
    if (auto* content = _view.ContentProvider().ActiveSpecificContent())
      insert(engine::FadeTo(content->Group(), 1, ContentFade)
                 .From(FaintContent)
                 .SetEase(engine::Ease::InOutSine));
    insert(engine::FadeTo(*_data.Shadow, 1, OtherFades));
    insert(engine::FadeTo(*_data.ButtonsCanvas, 1, OtherFades));
    insert(engine::ColourTo(*_data.TitleText, Colour::White(), OtherFades));
    insert(engine::ScaleTo(preview, 1, WinAnimationDuration));
    insert(engine::MoveTo(preview, {0, 0}, WinAnimationDuration));
    _main.SetEase(_data.CurveWin);
    _main.OnComplete(_onDone);
  }

 private:
  void SetHeight(float height) const {
    engine::LayoutElement& element = _view.ContentProvider().LayoutElement();
    element.SetMinimum({element.Minimum().x, height});
    engine::LayoutNow(*_data.ContentScroll);
  }

  float _height = 0;  // the final height of the content
};
}  // namespace

void WinScreenAnimationDataProvider::Describe(engine::Fields& fields) {
  fields("contentScroll", ContentScroll);
  fields("shadow", Shadow);
  fields("background", BgCanvas);
  fields("buttons", ButtonsCanvas);
  fields("title", TitleText);
  fields("bestScore", BestScoreGroup);
  fields("rays", Rays);
  fields("curve", CurveWin);
}

std::unique_ptr<IWinScreenAnimationFlow> MakeWinAnimation(WinScreenView& view,
                                                          WinScreenAnimationDataProvider& data,
                                                          WinGameFieldRoot* root, ui::Action onDone) {
  if (IsExperienceShown())
    return std::make_unique<WinScreenExperienceAnimation>(view, data, std::move(onDone));
  return std::make_unique<WinScreenDefaultAnimation>(view, data, root, std::move(onDone));
}

}  // namespace menu
