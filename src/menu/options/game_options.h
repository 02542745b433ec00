// The entries of the options: by what name analytics knows each, and what it opens.
#pragma once

#include <string_view>

#include "game/flow/hooks/window_records.h"

namespace menu {

struct GameOption {
  struct Opening {
    ui::WindowsManager& Manager;
    const game::OptionsWindowModel& Model;  // that the options are open with now
  };

  std::string_view Action;
  void (*OnOpen)(const Opening&);
  bool (*LeadsSomewhere)(const Opening&);  // else its row is switched off

  void Open(const Opening& opening) const;  // and says so
};

// By the name of its action. Throws for one that is none.
const GameOption& FindGameOption(std::string_view action);

}  // namespace menu
