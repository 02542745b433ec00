// The win screen's card of the avatar that is being earned. It appears with the progress that the player saw
// last time, fills its bar, and changes to the next avatar when this one is complete.
//
// Showing it marks the progress as seen, and only then is a reward screen due.
#pragma once

#include "engine/controls/button.h"
#include "engine/text/text.h"
#include "features/avatars/screens/avatars_sprite_container.h"
#include "ui/views/widget_controller.h"

namespace avatars {

class AvatarsWidget final : public ui::AbstractWidgetController {
 public:
  // group, content, title, rule, progress, bar, picture, avatar (the group around it), button
  void Describe(engine::Fields& fields) override;
  engine::OpacityGroup& Group() const override { return *_canvasGroup; }
  engine::Node& ContentParent() const override { return *_content; }

  void Init() override;
  void Show() override;  // hides itself when no avatar is left to earn
  void Hide() override;
  void Subscribe() override;
  void Unsubscribe() override { _click = {}; }
  void LaunchAnimation(ui::Action onComplete) override;

 private:
  void ShowProgress(std::uint32_t amount, AvatarBasicModelProgress of);
  engine::Tween CountTo(std::uint32_t amount, AvatarBasicModelProgress of, float seconds);
  void AppendChangeTo(AvatarBasicModel& next);  // with what was left over for it
  void OnAvatarLoaded(ui::PictureHolder::State state);
  void OnOfflineClick();

  base::Ref<engine::OpacityGroup> _canvasGroup;
  base::Ref<engine::Node> _content;
  base::Ref<engine::Text> _title, _rule, _progress;
  base::Ref<AvatarsProgressBar> _progressBar;
  base::Ref<AvatarsSpriteContainer> _spriteContainer;
  base::Ref<engine::OpacityGroup> _avatar;
  base::Ref<engine::Button> _button;

  std::optional<AvatarBasicModel> _model;  // while it is shown
  bool _isRetrying = false;
  engine::Sequence _sequence;
  base::Subscription _click;
};

}  // namespace avatars
