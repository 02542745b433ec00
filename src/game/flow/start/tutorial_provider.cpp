/*
 * Passes completed tutorials on to the popups controller and fetches a mode's tutorial page
 * through the project context's content provider.
 */
#include "game/flow/start/tutorial_provider.h"

#include "core/services/project_context.h"

namespace game {

using base::GameMode;

void TutorialProvider::SetTutorialCompleteState(GameMode mode, bool state) {
  if (state) TutorialCompleted.Invoke(mode);
  _popups.CompleteTutorial(mode);
}

const engine::Template* TutorialProvider::GetContent(GameMode mode) const {
  const auto* contentProvider = core::ProjectContext::GetInstance<ITutorialWindowContentProvider>();
  // Also null if the project context has no provider.
  return contentProvider ? contentProvider->GetContent(base::GetTutorialType(mode)) : nullptr;
}

}  // namespace game
