// The first two scenes of the game. The first one waits until the player has answered the consent prompt. The
// second one shows the loading screen.
#pragma once

#include "app/scenes/scene_context.h"
#include "ui/loading/app_icon_views.h"
#include "ui/transitions/global_fade.h"

namespace app {

class GdprSceneContext final : public SceneContext {
 protected:
  void InitContainer() override;
};

class BootstrapSceneContext final : public BaseSceneContext {
 public:
  void Describe(engine::Fields& fields) override;  // fields: windowsManager, loadingView, screen, globalFade

 protected:
  void InitContainer() override;

 private:
  engine::Routine Load();
  void FollowLinkOrLoadNextScene();
  void LoadNextScene();
  void RevealMenu(std::function<void()> onLoaded = {});

  base::Ref<ui::LoadingView> _loadingView;
  base::Ref<engine::OpacityGroup> _screen;  // contains the loading view
  base::Ref<ui::GlobalFade> _globalFade;
};

}  // namespace app
