// A level on the map: locked, current or completed. A badge shows that the level earns a medal.
#pragma once

#include <functional>
#include <string>

#include "engine/controls/button.h"
#include "engine/draw/image.h"
#include "engine/text/text.h"
#include "features/seasons/wire/terms.h"
#include "ui/windows/window.h"

namespace seasons {

// How the map shows a level.
enum class MapLevelStateType { Hidden = 0, Locked = 1, Current = 2, Done = 3 };
constexpr MapLevelStateType ToMapType(LiveOpsLevelState state) {
  using enum LiveOpsLevelState;
  if (state == Unlocked || state == Played) return MapLevelStateType::Current;
  return state == Complete ? MapLevelStateType::Done : MapLevelStateType::Locked;
}

class BadgeController final : public engine::Component {
 public:
  // Fields:
  //
  //   badge: an image
  //   start, finish: the badge's y position before and after it moves up
  //   upDuration, upEase, scaleDuration, scaleEase
  void Describe(engine::Fields& fields) override;

  void Setup(const std::string& sprite, bool isShown);                   // no badge if `sprite` is empty
  void SetState(bool isShown, bool isAnimated, ui::Action onDone = {});  // only hiding is animated
  void CloseLogic() { _sequence.Complete(); }

 private:
  base::Ref<engine::Image> _badge;
  float _restY = 0.3f;
  float _risenY = 0.3f;
  float _riseDuration = 0.3f;
  engine::Ease _riseEase = engine::Ease::InOutQuad;
  float _scaleDuration = 0.3f;
  engine::Ease _scaleEase = engine::Ease::InOutQuad;
  engine::Sequence _sequence;
};

class MapLevel final : public engine::Button {
 public:
  using OnClick = std::function<void(int index, engine::Node& button)>;

  // Fields, in addition to those of the base class:
  //
  //   badge, content, number
  //   states: the node that pulses
  //   inner: the image that marks a completed level
  //   ringPlace: the parent of the progress ring
  //   pulseScale, pulseDuration, pulseEase
  //   locked, current, done, doneInner: the appearance of the level in each state
  void Describe(engine::Fields& fields) override;
  void OnColoursChanged() override { ShowContent(); }
  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer& pointer) override;

  void Setup(int index, MapLevelStateType state, const std::string& badge, OnClick onClick);
  void SetState(MapLevelStateType state, bool isAnimated = false, ui::Action onDone = {});
  MapLevelStateType GetState() const { return _state; }
  engine::Node& GetProgressBarParent() const { return *_progressRingParent; }
  void CloseLogic();

 private:
  struct Appearance {
    std::string sprite;
    base::Vec2 size;
    base::Colour colour;
    float badgeHeight = 0;
    void Describe(engine::Fields& fields);
    void ApplyTo(engine::Image& image) const;
  };
  const Appearance& GetAppearance() const;
  void ShowContent();
  void StartPulse();
  void StopPulse();

  base::Ref<BadgeController> _badge;
  base::Ref<engine::Image> _contentImage;
  base::Ref<engine::Node> _statesParent;
  base::Ref<engine::Text> _number;
  base::Ref<engine::Image> _innerImage;
  base::Ref<engine::Node> _progressRingParent;
  Appearance _locked, _current, _done, _doneInner;
  float _pulseScale = 7.0f / 6;
  float _pulseDuration = 0.3f;
  engine::Ease _pulseEase = engine::Ease::InOutQuad;

  MapLevelStateType _state = MapLevelStateType::Hidden;
  bool _hasBadge = false;
  engine::Tween _pulse;
};

}  // namespace seasons
