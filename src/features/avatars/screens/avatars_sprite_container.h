// Shows an avatar on a round background. A placeholder is shown while the picture is loading or if it isn't
// available. The layout is `avatars/picture`.
#pragma once

#include "base/scope.h"
#include "features/avatars/wire/avatar_models.h"
#include "ui/controls/picture_holder.h"
#include "ui/themes/themed_components.h"

namespace avatars {

// Applies a theme colour. Call SetKey to change to another colour.
class AvatarsThemedComponent final : public ui::ThemedComponent {
 public:
  void Describe(engine::Fields& fields) override { _colour.Describe(fields); }
  void SetKey(std::string key);  // takes effect immediately

 private:
  void OnApply(const ui::ThemeManager& themes) override { _colour.Apply(themes); }

  ui::ThemedColorData _colour;
};

class AvatarsSpriteContainer final : public ui::PictureHolder {
 public:
  // Fields, in addition to those of the base class: defaultImage, background, backgroundKeyEnabled,
  // backgroundKeyDisabled.
  void Describe(engine::Fields& fields) override;

  void RequestAvatar(const AvatarModel* avatar, int delayFrames = 0);  // null shows the default avatar
  void RequestDefault();
  void SetBackground(bool isEnabled);

 private:
  void LoadLater(engine::PictureRequest request, int delayFrames);  // shows the placeholder until then

  base::Ref<engine::Image> _defaultImage;
  base::Ref<AvatarsThemedComponent> _background;
  std::string _backgroundKeyEnabled = "um_avatars_icon_bg";
  std::string _backgroundKeyDisabled = "um_avatars_icon_bg_disabled";
};

// Shows the player's selected avatar in an AvatarsSpriteContainer while this component is enabled. If avatars
// are turned off, the container is hidden.
class AvatarsUserAvatar final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("picture", _spriteContainer); }
  void OnEnable() override;
  void OnDisable() override;

 private:
  base::Ref<AvatarsSpriteContainer> _spriteContainer;
  base::Scope _subscriptions;
};

}  // namespace avatars
