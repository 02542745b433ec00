#include "menu/win/win_screen_animation.h"

#include "core/device/screen_utils.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "menu/win/win_game_field_root.h"
#include "menu/win/win_screen_view.h"
#include "ui/transitions/window_transitions.h"

namespace menu {

using base::Colour;

namespace {
constexpr float WinAnimationDuration = 0.6f;
constexpr base::Curve StandardEase = ui::AnimationCurves::DefaultCurve;

// The common parts of both opening animations.
class WinAnimationBase : public IWinScreenAnimationFlow {
 public:
  WinAnimationBase(WinScreenView& view, WinScreenAnimationDataProvider& data, ui::Action onDone)
      : _view(view), _data(data), _onDone(std::move(onDone)) {}
  ~WinAnimationBase() override {
    _backgroundSequence.Kill();
    _mainSequence.Kill();
  }

 protected:
  void HideAllParts() const {
    for (const auto& group : {_data.Shadow, _data.BgCanvas, _data.ButtonsCanvas}) group->SetAlpha(0);
    _data.TitleText->SetColour(Colour::White().WithAlpha(0));
  }

  WinScreenView& _view;  // owns this object
  WinScreenAnimationDataProvider& _data;
  ui::Action _onDone;
  engine::Sequence _backgroundSequence;
  engine::Sequence _mainSequence;
};

// Moves the framed board to its position on the win screen.
class WinScreenDefaultAnimation final : public WinAnimationBase {
 public:
  WinScreenDefaultAnimation(WinScreenView& view, WinScreenAnimationDataProvider& data,
                            WinGameFieldRoot* gameFieldRoot, ui::Action onDone)
      : WinAnimationBase(view, data, std::move(onDone)), _gameFieldRoot(gameFieldRoot) {}

  void Prepare() override {
    if (!_gameFieldRoot) return ui::Run(_onDone);
    HideAllParts();
    _data.BestScoreGroup->SetAlpha(0);
    _backgroundSequence = engine::MakeSequence(_view);
    _backgroundSequence.Append(
        engine::FadeTo(*_data.BgCanvas, 1, WinAnimationDuration).SetEase(StandardEase));
    if (auto* content = _view.ContentProvider().ActiveSpecificContent()) {
      content->Group().SetAlpha(0);
      _backgroundSequence.Join(
          engine::FadeTo(content->Group(), 1, WinAnimationDuration).SetEase(StandardEase));
    }
    if (!HasBoard()) return;

    engine::Node& preview = _view.LevelPreviewParent();
    preview.SetScale(_gameFieldRoot->GetScaleParent(_view.PreviewHeight()));
    _gameFieldRoot->OnBeforeWinAnimationInWinScreen(preview);
    _data.Shadow->node().SetPosition(_gameFieldRoot->FieldRect().Position());
    _data.Friends->SetScale(HiddenFriendsScale);
    if (!core::ScreenUtils::IsTablet())
      _backgroundSequence.Join(
          engine::ScaleTo(preview, preview.Scale() * PreviewScaleOnPhones, WinAnimationDuration)
              .SetEase(StandardEase));
  }

  void Animate() override {
    if (!_gameFieldRoot) return;
    _view.Particles().SetActive(true);
    const float startTime = HasBoard() ? BoardMoveStartTime : 0;
    _mainSequence = engine::MakeSequence(_view);
    _mainSequence.Insert(ShadowFadeStartTime,
                         engine::FadeTo(*_data.Shadow, 1, ShadowFadeDurationTime).SetEase(StandardEase));
    const auto addTween = [&](engine::Tween tween) {
      _mainSequence.Insert(startTime, tween.SetEase(StandardEase));
    };
    engine::Node& preview = _view.LevelPreviewParent();
    addTween(engine::FadeTo(*_data.ButtonsCanvas, 1, WinAnimationDuration));
    addTween(engine::FadeTo(*_data.BestScoreGroup, 1, WinAnimationDuration));
    addTween(engine::ColourTo(*_data.TitleText, Colour::White(), WinAnimationDuration));
    if (HasBoard()) {
      addTween(engine::MoveTo(_gameFieldRoot->FieldRect(), {0, 0}, WinAnimationDuration));
      _mainSequence.Insert(startTime + WinAnimationDuration - FriendsDuration,
                           engine::ScaleTo(*_data.Friends, 1, FriendsDuration).SetEase(FriendsEase));
    }
    addTween(engine::MoveTo(_data.Shadow->node(), {0, 0}, WinAnimationDuration));
    addTween(engine::ScaleTo(preview, 1, WinAnimationDuration));
    addTween(engine::MoveTo(preview, {0, 0}, WinAnimationDuration));
    _mainSequence.OnComplete(_onDone);
  }

 private:
  static constexpr float PreviewScaleOnPhones = 0.85f;
  static constexpr float ShadowFadeStartTime = 0.3f;
  static constexpr float ShadowFadeDurationTime = 0.3f;
  static constexpr float BoardMoveStartTime = 1;
  // The friends appear from behind the board when it is nearly in place. Before, the screen's edge would cut
  // them off.
  static constexpr float HiddenFriendsScale = 0.4f;
  static constexpr float FriendsDuration = 0.4f;
  static constexpr base::Curve FriendsEase{0.34f, 1.4f, 0.64f, 1};

  bool HasBoard() const { return _view.PreviewHeight() > 0; }

  base::Ref<WinGameFieldRoot> _gameFieldRoot;
};

class WinScreenExperienceAnimation final : public WinAnimationBase {
 public:
  using WinAnimationBase::WinAnimationBase;

  void Prepare() override {
    HideAllParts();
    engine::LayoutElement& layoutElement = _view.ContentProvider().LayoutElement();
    _finalHeight = layoutElement.Minimum().y;
    if (auto* content = _view.ContentProvider().ActiveSpecificContent()) content->Group().SetAlpha(0);
    SetHeight(_data.ContentScroll->Size().y / 2);
    _backgroundSequence = engine::MakeSequence(_view);
    _backgroundSequence.Append(engine::FadeTo(*_data.BgCanvas, 1, WinAnimationDuration));
  }

  void Animate() override {
    constexpr float ContentFadeDuration = 0.4f;
    constexpr float OtherFadesDuration = 0.3f;
    constexpr float InitialContentAlpha = 0.3f;
    constexpr float InitialContentScale = 0.5f;
    _view.Particles().SetActive(true);
    engine::Node& contentNode = _view.ContentProvider().LayoutElement().node();
    engine::Node& preview = _view.LevelPreviewParent();
    const engine::Node& prizePlace = *preview.Parent();
    const float initialHeight = _view.ContentProvider().LayoutElement().Minimum().y;

    _mainSequence = engine::MakeSequence(_view);
    const auto addTween = [&](const engine::Tween& tween) { _mainSequence.Insert(0, tween); };
    addTween(engine::Animate(_view, initialHeight, _finalHeight, WinAnimationDuration,
                             [this, &prizePlace](float height) {
                               SetHeight(height);
                               _data.Rays->SetParentPosition(prizePlace.WorldPosition());
                             }));
    addTween(engine::ScaleTo(contentNode, contentNode.Scale(), WinAnimationDuration)
                 .From(contentNode.Scale() * InitialContentScale)
                 .SetEase(engine::Ease::InOutSine));
    if (auto* content = _view.ContentProvider().ActiveSpecificContent())
      addTween(engine::FadeTo(content->Group(), 1, ContentFadeDuration)
                   .From(InitialContentAlpha)
                   .SetEase(engine::Ease::InOutSine));
    addTween(engine::FadeTo(*_data.Shadow, 1, OtherFadesDuration));
    addTween(engine::FadeTo(*_data.ButtonsCanvas, 1, OtherFadesDuration));
    addTween(engine::ColourTo(*_data.TitleText, Colour::White(), OtherFadesDuration));
    addTween(engine::ScaleTo(preview, 1, WinAnimationDuration));
    addTween(engine::MoveTo(preview, {0, 0}, WinAnimationDuration));
    _mainSequence.SetEase(_data.CurveWin);
    _mainSequence.OnComplete(_onDone);
  }

 private:
  void SetHeight(float height) const {
    engine::LayoutElement& layoutElement = _view.ContentProvider().LayoutElement();
    layoutElement.SetMinimum({layoutElement.Minimum().x, height});
    engine::LayoutNow(_view.node());
  }

  float _finalHeight = 0;  // the final height of the content
};
}  // namespace

void WinScreenAnimationDataProvider::Describe(engine::Fields& fields) {
  fields("contentScroll", ContentScroll);
  fields("shadow", Shadow);
  fields("friends", Friends);
  fields("background", BgCanvas);
  fields("buttons", ButtonsCanvas);
  fields("title", TitleText);
  fields("bestScore", BestScoreGroup);
  fields("rays", Rays);
  fields("curve", CurveWin);
}

std::unique_ptr<IWinScreenAnimationFlow> CreateWinAnimation(WinScreenView& view,
                                                            WinScreenAnimationDataProvider& data,
                                                            WinGameFieldRoot* gameFieldRoot,
                                                            ui::Action onDone) {
  if (IsExperienceShown())
    return std::make_unique<WinScreenExperienceAnimation>(view, data, std::move(onDone));
  return std::make_unique<WinScreenDefaultAnimation>(view, data, gameFieldRoot, std::move(onDone));
}

}  // namespace menu
