// Interfaces that features implement for the win screen. If a feature is missing, the screen leaves its part
// out.
#pragma once

#include <optional>
#include <string_view>

#include "base/colour.h"
#include "engine/scene/layout.h"
#include "game/flow/hooks/window_records.h"

namespace menu {

// Fills the block that shows the score instead of the title.
class IBestScoresWinScreen {
 public:
  virtual ~IBestScoresWinScreen() = default;
  virtual bool IsAvailable() const = 0;
  virtual bool HasPreview() const = 0;  // true if the board is shown below the score
  virtual void Fill(engine::Node& block, const game::WinScreenSettings& settings) = 0;
};

// Content that replaces the board: the stars of a difficulty, or the player's rank.
class IWinScreenCelebration {
 public:
  virtual ~IWinScreenCelebration() = default;
  virtual void Show() = 0;
  virtual void Animate() = 0;  // called once
};

// The stars that the player earns by winning levels of a difficulty.
class IDiffProgressWinScreen {
 public:
  virtual ~IDiffProgressWinScreen() = default;
  // Returns true if the level that was just won was rated with stars.
  virtual bool NeedShowStarsOnWinScreen() const = 0;
  virtual engine::Template Celebration() const = 0;  // contains an IWinScreenCelebration
};

// What the win screen shows about the player's rank. `None` also applies before ranks were introduced to the
// player.
enum class UserProgressType { None, Rank1, Rank2, Experience };
class IUserProgressWinScreen {
 public:
  virtual ~IUserProgressWinScreen() = default;
  virtual UserProgressType Type() const = 0;
  virtual engine::Template Celebration() const = 0;  // contains an IWinScreenCelebration
};

class ITournamentsWinScreen {
 public:
  virtual ~ITournamentsWinScreen() = default;
  // Returns true while a tournament is running, and after its end until the game has processed the result.
  virtual bool IsVisible() const = 0;
  virtual engine::Template Widget() const = 0;
};

// Decides whether the player is asked to rate the game after this win. In this case, no advertisement is
// shown.
class IRatingPrompt {
 public:
  virtual ~IRatingPrompt() = default;
  virtual bool IsDue() = 0;
};

// Sends the analytics events of the puzzle of the day, which also contain the player's place.
class ISudokuOfTheDayAnalytics {
 public:
  virtual ~ISudokuOfTheDayAnalytics() = default;
  virtual void SendScreen(std::string_view screen, std::string_view from) = 0;
  virtual void SendScreenAction(std::string_view screen, std::string_view action) = 0;
};

// The colours of the win screen after a level of an event.
struct WinEventColours {
  base::Colour GradientTop = base::Colour::Clear();
  base::Colour GradientCenter = base::Colour::Clear();
  base::Colour GradientBottom = base::Colour::Clear();
  base::Colour Shadow = base::Colour::Clear();
  base::Colour ButtonFill = base::Colour::Clear();
  std::optional<base::Colour> ButtonText;  // if empty, the colour of the theme
};
class IWinEventColours {
 public:
  virtual ~IWinEventColours() = default;
  virtual std::optional<WinEventColours> Find(base::GameType gameType) const = 0;
};
// Live events implement IWinEventColours, and seasonal events implement this interface.
class ILiveOpsWinColours : public IWinEventColours {};

}  // namespace menu
