// What the win screen asks of features. Each binds itself under its interface; while it does not exist the
// screen does without it.
#pragma once

#include <optional>
#include <string_view>

#include "base/colour.h"
#include "engine/scene/layout.h"
#include "game/flow/hooks/window_records.h"

namespace menu {

// The block that shows the score in place of the title.
class IBestScoresWinScreen {
 public:
  virtual ~IBestScoresWinScreen() = default;
  virtual bool IsAvailable() const = 0;
  virtual bool HasPreview() const = 0;  // whether the board still stands below it
  virtual void Fill(engine::Node& block, const game::WinScreenSettings& settings) = 0;
};

// Stands in the board's place: the stars of a difficulty, or the player's rank.
class IWinScreenCelebration {
 public:
  virtual ~IWinScreenCelebration() = default;
  virtual void Show() = 0;
  virtual void Animate() = 0;  // once
};

// The stars that a difficulty is won with.
class IDiffProgressWinScreen {
 public:
  virtual ~IDiffProgressWinScreen() = default;
  virtual bool NeedShowStarsOnWinScreen() const = 0;  // one to show for the level just won
  virtual engine::Template Celebration() const = 0;   // with an IWinScreenCelebration
};

// The player's rank. Nothing is shown of it before it was introduced.
enum class UserProgressType { None, Rank1, Rank2, Experience };
class IUserProgressWinScreen {
 public:
  virtual ~IUserProgressWinScreen() = default;
  virtual UserProgressType Type() const = 0;
  virtual engine::Template Celebration() const = 0;  // with an IWinScreenCelebration
};

class ITournamentsWinScreen {
 public:
  virtual ~ITournamentsWinScreen() = default;
  virtual bool IsVisible() const = 0;  // one is going on
  virtual engine::Template Widget() const = 0;
};

// Whether the player is asked for a rating after this win; then no advertisement comes.
class IRatingPrompt {
 public:
  virtual ~IRatingPrompt() = default;
  virtual bool IsDue() = 0;
};

// The puzzle of the day tells its place with everything that it reports.
class ISudokuOfTheDayAnalytics {
 public:
  virtual ~ISudokuOfTheDayAnalytics() = default;
  virtual void SendScreen(std::string_view screen, std::string_view from) = 0;
  virtual void SendScreenAction(std::string_view screen, std::string_view action) = 0;
};

// Levels of events are won in the colours of their event.
struct WinEventColours {
  base::Colour GradientTop = base::Colour::Clear();
  base::Colour GradientCenter = base::Colour::Clear();
  base::Colour GradientBottom = base::Colour::Clear();
  base::Colour Shadow = base::Colour::Clear();
  base::Colour ButtonFill = base::Colour::Clear();
  std::optional<base::Colour> ButtonText;  // none: that of the theme
};
class IWinEventColours {
 public:
  virtual ~IWinEventColours() = default;
  virtual std::optional<WinEventColours> Find(base::GameType gameType) const = 0;
};
// Timed events bind the one above, seasonal events this one.
class ILiveOpsWinColours : public IWinEventColours {};

}  // namespace menu
