// What the player sees at one moment, and what can be tapped. Only valid until the next command. Names may
// end with an asterisk: `banner_*` matches all nodes whose names begin with `banner_`.
#pragma once

#include <initializer_list>

#include "base/random.h"
#include "tools/drive/cut_texts.h"
#include "tools/drive/screen.h"

namespace year {

class VisibleScreen {
 public:
  using Names = std::initializer_list<std::string_view>;
  VisibleScreen(engine::Engine& engine, base::Random& random);

  // The id of the topmost window, or "native_sheet" if something outside the game covers it, such as an
  // advertisement or a system dialog.
  const std::string& TopWindowId() const { return _topWindowId; }
  int WindowCount() const { return _windowCount; }  // including covered windows
  std::vector<std::string> UnreadableTexts() const { return drive::FindUnreadableTexts(_screen); }

  // Returns a node that can be tapped, or an empty string if there is none. Earlier names have priority.
  std::string Find(Names names) const;
  // Returns a random button, except the one that resets the statistics.
  std::string ChooseButton() const;
  // Also returns nodes that the player would have to scroll to.
  std::vector<std::string> FindActiveNames(Names names) const;

 private:
  std::string ChooseTappable(std::vector<const engine::Node*> nodes) const;

  engine::Engine& _engine;
  base::Random& _random;
  drive::Screen _screen;
  std::vector<const engine::Node*> _visibleNodes;
  std::string _topWindowId;
  int _windowCount = 0;
};

}  // namespace year
