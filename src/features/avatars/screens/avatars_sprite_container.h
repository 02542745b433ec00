// One avatar on its disc: the picture, the default one, or a placeholder while it loads or can't be had. Its
// look is the layout `avatars/picture`.
#pragma once

#include "base/scope.h"
#include "features/avatars/screens/small_views.h"
#include "features/avatars/wire/avatar_models.h"
#include "ui/packs/picture_holder.h"

namespace avatars {

class AvatarsSpriteContainer final : public ui::PictureHolder {
 public:
  // Those of PictureHolder, and: defaultImage, background, backgroundKeyEnabled, backgroundKeyDisabled
  void Describe(engine::Fields& fields) override;

  void RequestAvatar(const AvatarModel* avatar, int afterFrames = 0);  // none: the default one
  void RequestDefault();
  void SetBackground(bool isEnabled);

 private:
  base::Ref<engine::Image> _defaultImage;
  base::Ref<AvatarsThemedComponent> _background;
  std::string _backgroundKeyEnabled = "um_avatars_icon_bg";
  std::string _backgroundKeyDisabled = "um_avatars_icon_bg_disabled";
};

// Beside a container: it shows the player's chosen avatar for as long as it is switched on.
class AvatarsUserAvatar final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("picture", _spriteContainer); }
  void OnEnable() override;
  void OnDisable() override;

 private:
  base::Ref<AvatarsSpriteContainer> _spriteContainer;
  base::Scope _whileEnabled;
};

}  // namespace avatars
