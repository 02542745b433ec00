#include "game/flow/start/live_ops_level_start_resolver.h"

#include "base/terms/constants.h"
#include "base/terms/keys.h"
#include "base/terms/window_ids.h"

namespace game {

using base::GameMode;
using base::GameModeHelper;

LiveOpsLevelStartResolver::LiveOpsLevelStartResolver(const EventLevelServices& services,
                                                     ILiveOpsLevelHost& host)
    : EventLevelStartResolverBase(
          services,
          {.EventWindowId = base::WindowsId::LiveOpsWindow,
           .FromWindowId = base::WindowsId::LiveOpsScreen,
           .OpenPreviousScreen = false},
          std::make_unique<SequentialLevelProvider>(services.Store, services.Levels,
                                                    base::KeyValueConsts::LiveOpsLevelUsedKey)),
      _host(host) {}

GameMode LiveOpsLevelStartResolver::EventGameMode() const {
  return _host.IsUniversalEvent() ? GameMode::Killer : GameModeHelper::CurrentGameMode;
}

float LiveOpsLevelStartResolver::ActionSheetOffsetY(const EventLevelRequest& /*request*/) const {
  return _host.IsPostcardEvent() ? base::Ui::ActionSheetOffsetYPostcard : base::Ui::ActionSheetOffsetYMap;
}

}  // namespace game
