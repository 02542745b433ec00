// A card on the win screen that animates the progress towards the next avatar. The avatar's reward screen can
// only open after the card has been shown.
#pragma once

#include "engine/controls/button.h"
#include "engine/text/text.h"
#include "features/avatars/avatars_controller.h"
#include "features/avatars/screens/avatars_progress_bar.h"
#include "features/avatars/screens/avatars_sprite_container.h"
#include "game/flow/hooks/widget_controller.h"

namespace avatars {

class AvatarsWidget final : public game::AbstractWidgetController {
 public:
  // Fields: group, content, title, rule, progress, bar, picture, avatar (the group around the picture),
  // button
  void Describe(engine::Fields& fields) override;
  engine::OpacityGroup& Group() const override { return *_canvasGroup; }
  engine::Node& ContentParent() const override { return *_content; }

  void Init() override;
  void Show() override;  // stays hidden if there is no avatar to show
  void Hide() override;
  void Subscribe() override;
  void Unsubscribe() override { _clickSubscription = {}; }
  void LaunchAnimation(ui::Action onComplete) override;

 private:
  static AvatarsController& Avatars() { return AvatarsController::Instance(); }

  // Returns null if all avatars are unlocked and the widget has already shown their full progress.
  AvatarBasicModel* FindAvatarToShow() const;
  std::string GetText(std::string_view key) const;
  void FillCard(const AvatarBasicModel& avatar);
  void ShowProgress(std::uint32_t amount, AvatarBasicModelProgress progress);
  engine::Tween AnimateProgressTo(std::uint32_t amount, AvatarBasicModelProgress progress, float seconds);
  // Extends the current animation, which then switches to the next avatar and shows the progress that was
  // left over from the previous one.
  void ShowNextAvatar(AvatarBasicModel& next);
  void OnAvatarLoaded(ui::PictureHolder::State state);
  void ShowOfflineToast() const;
  void OnOfflineClick();

  base::Ref<engine::OpacityGroup> _canvasGroup;
  base::Ref<engine::Node> _content;
  base::Ref<engine::Text> _title, _rule, _progress;
  base::Ref<AvatarsProgressBar> _progressBar;
  base::Ref<AvatarsSpriteContainer> _spriteContainer;
  base::Ref<engine::OpacityGroup> _avatar;
  base::Ref<engine::Button> _button;

  std::optional<AvatarBasicModel> _shownAvatar;  // empty while the card is hidden
  bool _isRetrying = false;
  engine::Sequence _sequence;
  base::Subscription _clickSubscription;
};

}  // namespace avatars
