// The bubble over the chosen level: its picture, an arrow and a button that plays it.
//
//   preview.SetData({level, tile, icon, card});
//   preview.ChangeView(true);                      // fades out, moves over, fades in
#pragma once

#include <map>
#include <optional>

#include "engine/controls/button.h"
#include "engine/draw/image.h"
#include "engine/draw/shared_picture.h"
#include "features/seasons/wire/progress.h"
#include "ui/windows/window.h"

namespace seasons {

struct LevelPreviewData {
  LiveOpsLevel Level;
  base::Ref<engine::Node> Target;            // the level's element
  base::Ref<engine::Node> AdditionalTarget;  // what the arrow points at
  base::Ref<engine::Node> AreaRt;            // becomes the bubble's parent, and keeps it within its width
  float Scale = 1;                           // by which the target is drawn
  bool IsNewLevel = true;
  bool IsSubscribed = false;  // for the owner
};

class LiveOpsLevelPreviewController : public engine::Component {
 public:
  // arrow, picture, group, button, hideDuration, showDuration, offsetClean, offsetWithProgress
  void Describe(engine::Fields& fields) override;
  void OnDisable() override { HideAnimation(false); }

  void Initialize() { HideAnimation(false); }
  void OnScreenShow(engine::Node& screen) { node().SetParent(&screen); }
  void OnScreenHide();

  void SetData(LevelPreviewData target);  // shown by the next ChangeView
  void ChangeView(bool animated, ui::Action callback = {});
  void ShowAnimation(bool animated, ui::Action callback = {}, float delay = 0);  // not while a change waits
  void HideAnimation(bool animated, ui::Action callback = {});
  void UpdatePosition();      // now and in the next two frames, while the screen settles
  void Rescale(float scale);  // the target is drawn in another size now
  // Places it once a target that its group has not placed yet has left the origin.
  engine::Routine ChangePosition();

  bool IsShown() const { return _isShown; }
  int Stage() const { return _current ? _current->Level.Stage : -1; }
  const LiveOpsLevel* Level() const { return _current ? &_current->Level : nullptr; }
  base::Signal<>& OnClick() const { return _button->Clicked; }

 protected:
  virtual void SetPreviewData() {}
  virtual void UnloadPreviews() {}
  base::Ref<engine::Image> _previewImage;

 private:
  void SwitchTargets();
  void SetShown(bool isShown, bool animated, ui::Action callback, float delay);
  void SetPosition();
  engine::Routine FollowTarget();

  base::Ref<engine::Node> _arrow;
  base::Ref<engine::OpacityGroup> _group;
  base::Ref<engine::Button> _button;
  float _hideDuration = 0.2f;
  float _showDuration = 0.33f;
  float _offsetClean = 4;
  float _offsetWithProgress = 2;

  std::optional<LevelPreviewData> _current;
  std::optional<LevelPreviewData> _next;
  engine::Tween _fade;
  bool _isShown = false;  // or on its way there
};

// Its pictures are those of the event's level pack.
class LiveOpsInPackPreviewController final : public LiveOpsLevelPreviewController {
 private:
  void SetPreviewData() override;
  void UnloadPreviews() override;

  std::map<std::string, engine::SharedPicture> _previewSprites;
};

}  // namespace seasons
