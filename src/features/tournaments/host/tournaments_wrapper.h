// Creates the tournaments module for this game, and gives the rest of the game access to it. Only exists if
// tournaments were enabled at startup.
#pragma once

#include <memory>
#include <string>

#include "core/services/binding.h"
#include "features/tournaments/host/app_state_sender.h"
#include "features/tournaments/host/ui_adapter.h"
#include "features/tournaments/rules/progress_collection.h"
#include "game/flow/hooks/feature_links.h"

namespace tournaments {

// Returns true if the remote configuration enables tournaments, and if they were also enabled at startup. Set
// `checkForWrapper` to false to ignore the second condition.
bool IsTournamentsEnabled(bool checkForWrapper = true);

class TournamentsWrapper final : public game::ITournamentsLinks, public base::Tracked {
 public:
  TournamentsWrapper(core::Binding& project, TournamentsSettings settings);
  ~TournamentsWrapper() override;

  TournamentsController& TournamentController() { return _controller; }
  TournamentsUiAdapter& UiAdapter() { return _uiAdapter; }
  ui::WindowsManager* WindowsManager() const { return _uiAdapter.GetWindowsManager(); }
  // Returns true while the current tournament is running, and usually also after its end until the result has
  // arrived.
  bool HasVisibleTournament() const;

  game::DeepLinkAnswer OpenTournamentsScreenFromDeeplink(const std::string& link) override;

 private:
  void ListenToTournaments();
  TournamentsInitializationData CollectGameServices(const core::Binding& project);

  TournamentsUiAdapter _uiAdapter;
  TournamentsAppStateSender _appStateSender;
  TournamentsProgressCollection _progress;
  std::unique_ptr<ITournamentsSoundsAdapter> _sounds;
  std::unique_ptr<IPlayerAvatarController> _avatars;
  TournamentsController _controller;  // uses the members above, so it is destroyed before them
  std::string _lastActiveTournamentId;
  std::string _lastFinishedTournamentId;
  base::Scope _scope;
};

}  // namespace tournaments
