// The module as this game has it. It is in the container when tournaments were on at the start; the menu, the
// win screen and links reach them through it.
#pragma once

#include <memory>
#include <string>

#include "core/services/binding.h"
#include "features/tournaments/glue/app_state_sender.h"
#include "features/tournaments/glue/ui_adapter.h"
#include "features/tournaments/rules/progress_collection.h"
#include "game/flow/hooks/feature_links.h"
#include "menu/win/win_features.h"

namespace tournaments {

// By the remote configuration as it is now: switched off later, the ways in close while the module runs on.
bool IsTournamentsEnabled(bool checkForWrapper);

class TournamentsWrapper final : public game::ITournamentsLinks,
                                 public menu::ITournamentsWinScreen,
                                 public base::Tracked {
 public:
  TournamentsWrapper(core::Binding& project, TournamentsSettings settings);
  ~TournamentsWrapper() override;

  TournamentsController& TournamentController() { return *_controller; }
  TournamentsUiAdapter& UiAdapter() { return _uiAdapter; }
  ui::WindowsManager* WindowsManager() const { return _uiAdapter.GetWindowsManager(); }
  // A running one, or one that ran while the game did and whose result has not come.
  bool HasVisibleTournament() const;

  game::DeepLinkAnswer OpenTournamentsScreenFromDeeplink(const std::string& link) override;
  bool IsVisible() const override { return IsTournamentsEnabled(true) && HasVisibleTournament(); }
  engine::Template Widget() const override { return engine::Template("layouts/tournaments/widget"); }

 private:
  std::unique_ptr<TournamentsController> _controller = std::make_unique<TournamentsController>();
  TournamentsUiAdapter _uiAdapter;
  TournamentsAppStateSender _appStateSender;
  TournamentsProgressCollection _progress;
  std::unique_ptr<ITournamentsSoundsAdapter> _sounds;
  std::unique_ptr<IPlayerAvatarController> _avatars;
  std::string _lastActiveTournamentId;
  std::string _lastFinishedTournamentId;
  base::Scope _scope;
};

}  // namespace tournaments
