// Interfaces that features implement for the win screen. If a feature is missing, the win screen leaves out
// its content.
#pragma once

#include <optional>
#include <string_view>

#include "base/colour.h"
#include "engine/scene/layout.h"
#include "game/flow/hooks/window_records.h"

namespace menu {

// Shows the score at the top of the win screen, where the title would otherwise be.
class IBestScoresWinScreen {
 public:
  virtual ~IBestScoresWinScreen() = default;
  virtual bool IsAvailable() const = 0;
  virtual bool HasPreview() const = 0;  // returns true if the board is also shown, below the score
  virtual void Fill(engine::Node& block, const game::WinScreenSettings& settings) = 0;
};

// Content that a feature shows instead of the board, for example the player's stars or rank.
class IWinScreenCelebration {
 public:
  virtual ~IWinScreenCelebration() = default;
  virtual void Show() = 0;
  virtual void Animate() = 0;  // called once
};

// The stars that the player earns by winning an ordinary level.
class IDifficultyProgressWinScreen {
 public:
  virtual ~IDifficultyProgressWinScreen() = default;
  // Returns true if the win screen shows stars for the level that was just won.
  virtual bool NeedShowStarsOnWinScreen() const = 0;
  virtual engine::Template Celebration() const = 0;  // contains an IWinScreenCelebration
};

// What the win screen shows about the player's rank.
enum class UserProgressType { None, Rank1, Rank2, Experience };
class IUserProgressWinScreen {
 public:
  virtual ~IUserProgressWinScreen() = default;
  virtual UserProgressType Type() const = 0;
  virtual engine::Template Celebration() const = 0;  // contains an IWinScreenCelebration
};

// Decides whether to ask the player for a rating after this win. If so, no advertisement is shown.
class IRatingPrompt {
 public:
  virtual ~IRatingPrompt() = default;
  virtual bool IsDue() = 0;
};

// Sends the analytics events for the puzzle of the day.
class ISudokuOfTheDayAnalytics {
 public:
  virtual ~ISudokuOfTheDayAnalytics() = default;
  virtual void SendScreen(std::string_view screen, std::string_view from) = 0;
  virtual void SendScreenAction(std::string_view screen, std::string_view action) = 0;
};

// The colours of the win screen after an event level.
struct WinEventColours {
  base::Colour GradientTop = base::Colour::Clear();
  base::Colour GradientCenter = base::Colour::Clear();
  base::Colour GradientBottom = base::Colour::Clear();
  base::Colour Shadow = base::Colour::Clear();
  base::Colour ButtonFill = base::Colour::Clear();
  std::optional<base::Colour> ButtonText;  // if empty, the theme's colour is used
};
class IWinEventColours {
 public:
  virtual ~IWinEventColours() = default;
  virtual std::optional<WinEventColours> FindWinScreenColours(base::GameType gameType) const = 0;
};
// The colours for seasonal events. Live events implement IWinEventColours directly.
class ILiveOpsWinColours : public IWinEventColours {};

}  // namespace menu
