// What a panel of a page says: a figure, and how it has changed since the period before.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/colour.h"
#include "features/statistics/rules/statistics_data.h"

namespace statistics {

enum class DynamicsState { None = 0, Better = 1, Worse = 2 };

struct PanelValue {
  std::string Value = "-";
  std::string Dynamics;
  DynamicsState State = DynamicsState::None;
  friend bool operator==(const PanelValue&, const PanelValue&) = default;
};

// All round halves to even. A change that rounds to "0%" still has its arrow; less time is better.
PanelValue CountValue(std::optional<int> current, std::optional<int> previous);
PanelValue PercentValue(std::optional<float> current, std::optional<float> previous);
PanelValue DurationValue(std::optional<float> current, std::optional<float> previous);

// Of the panel with this name, such as "win_rate". Throws std::invalid_argument for an unknown one.
PanelValue ValueOfPanel(std::string_view name, const std::optional<StatisticsData>& current,
                        const std::optional<StatisticsData>& previous);

// Puts a colour tag around "{0}" and the blanks and per cent signs that follow it. Throws
// std::invalid_argument when there is no "{0}".
std::string ColourPlaceholder(std::string_view sentence, base::Colour colour);

}  // namespace statistics
