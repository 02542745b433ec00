// The entries in the list of options.
#pragma once

#include <string_view>

#include "game/flow/hooks/window_records.h"

namespace menu {

struct GameOption {
  struct OptionsContext {
    ui::WindowsManager& Manager;
    const game::OptionsWindowModel& Model;  // the settings that the options were opened with
  };

  std::string_view Action;
  void (*OnOpen)(const OptionsContext&);
  bool (*IsAvailable)(const OptionsContext&);  // returns false if the entry must be disabled

  void Open(const OptionsContext& context) const;  // also sends an analytics event
};

// Finds an entry by its name in analytics. Throws std::out_of_range if there is none.
const GameOption& FindGameOption(std::string_view actionName);

}  // namespace menu
