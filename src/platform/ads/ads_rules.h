// What happens around advertisements: the status bar makes room, another application is offered when a
// session begins, and a level's advertisement is announced.
#pragma once

#include "base/terms/game_terms.h"
#include "engine/motion/routine.h"
#include "platform/ads/ads_manager.h"

namespace platform {

// Hides the status bar while an advertisement covers the screen.
class AdsStateChangedController final : public core::EInitializeBase {
 public:
  std::vector<core::TypeKey> Dependencies() const override;

 private:
  void OnInitialize() override;
  base::Subscription _interstitial;
  base::Subscription _rewarded;
};

// Offers the maker's other application once with the first scene that opens, then at each new session.
class MainCrossPromoController {
 public:
  enum class Placement { Menu = 0, Game = 1, Session = 2 };

  explicit MainCrossPromoController(AdsManager& ads) : _ads(ads) {}
  ~MainCrossPromoController() { _waiting.Stop(); }
  // Kept until the advertising module is ready.
  void ShowCrossPromo(Placement placement);

 private:
  engine::Routine WaitForAds();
  void Offer(Placement placement);

  AdsManager& _ads;
  std::vector<Placement> _asked;
  engine::RoutineHandle _waiting;
  bool _isShownOnStart = false;
};

// Announces the advertisement before a level, where there is one and the player knows the game already.
class AdWarningController {
 public:
  struct Game {
    std::function<bool(base::GameMode)> IsTutorialComplete;
    // Opens the announcement, which calls back once when it ends.
    std::function<void(std::function<void()> whenClosed)> OpenWarning;
  };
  AdWarningController(const AdsManager& ads, Game game) : _ads(ads), _game(std::move(game)) {}

  // False when nothing was opened, and neither is called.
  bool TryShowAdWarning(std::string_view placement, std::function<void()> onClosed,
                        const std::function<void()>& onStart = {}) const;

 private:
  const AdsManager& _ads;
  Game _game;
};

}  // namespace platform
