// A bubble above the selected level, with a picture and a button that plays the level.
//
//   preview.SetData({level, tile, icon, card});
//   preview.ChangeView(true);  // fades out, moves to the new level, fades in
#pragma once

#include <map>
#include <optional>

#include "engine/controls/button.h"
#include "engine/draw/image.h"
#include "engine/draw/shared_picture.h"
#include "features/seasons/screens/flag_names.h"
#include "features/seasons/wire/stage_based_progress.h"
#include "ui/windows/window.h"

namespace seasons {

struct LevelPreviewData {
  LiveOpsLevel Level;
  base::Ref<engine::Node> Target;            // the level's node
  base::Ref<engine::Node> AdditionalTarget;  // the node that the arrow points at
  base::Ref<engine::Node> AreaRt;            // becomes the parent of the bubble and limits its position
  float Scale = 1;                           // the scale of the target
  bool IsNewLevel = true;
  bool IsSubscribed = false;  // not used by the preview itself
};

class LiveOpsLevelPreviewController : public engine::Component {
 public:
  // Fields:
  //
  //   arrow, picture, group, button
  //   hideDuration, showDuration: seconds
  //   offsetClean: the gap between the bubble and a new level
  //   offsetWithProgress: the gap between the bubble and a level that has been started
  void Describe(engine::Fields& fields) override;
  void OnDisable() override { HideAnimation(NotAnimated); }
  void Initialize() { HideAnimation(NotAnimated); }
  void OnScreenShow(engine::Node& screen) { node().SetParent(&screen); }
  void OnScreenHide();

  void SetData(LevelPreviewData target);  // takes effect with the next ChangeView
  void ChangeView(bool isAnimated, ui::Action callback = {});
  // Does nothing if ChangeView() hasn't been called since the last SetData().
  void ShowAnimation(bool isAnimated, ui::Action callback = {}, float delay = 0);
  void HideAnimation(bool isAnimated, ui::Action callback = {});
  void UpdatePosition();             // repeated for two frames, because the layout may still change
  void SetTargetScale(float scale);  // call this when the scale of the target has changed

  bool IsShown() const { return _isShown; }
  int Stage() const { return _current ? _current->Level.Stage : -1; }
  const LiveOpsLevel* Level() const { return _current ? &_current->Level : nullptr; }
  base::Signal<>& OnClick() const { return _button->Clicked; }

  // Currently unused. If the layout isn't ready yet, waits for it and then updates the bubble's position.
  // Otherwise, leaves the position unchanged.
  engine::Routine ChangePosition();

 protected:
  virtual void SetPreviewData() {}
  virtual void UnloadPreviews() {}
  base::Ref<engine::Image> _previewImage;

 private:
  void MoveToNextTarget();
  void SetShown(bool isShown, bool isAnimated, ui::Action callback, float delay = 0);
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
  bool _isShown = false;  // also true while it fades in
};

// Shows the level pictures from the event's level pack.
class LiveOpsInPackPreviewController final : public LiveOpsLevelPreviewController {
 private:
  void SetPreviewData() override;
  void UnloadPreviews() override;

  std::map<std::string, engine::SharedPicture> _previewSprites;
};

}  // namespace seasons
