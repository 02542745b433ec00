// The text of a statistics panel: a value, and its change since the previous period.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "features/statistics/rules/statistics_data.h"

namespace statistics {

enum class DynamicsState { None = 0, Better = 1, Worse = 2 };

struct PanelValue {
  std::string Value = "-";
  std::string Dynamics;
  DynamicsState State = DynamicsState::None;
  friend bool operator==(const PanelValue&, const PanelValue&) = default;
};

// These functions format a value and its change since the previous period. For durations, a decrease is an
// improvement.
PanelValue MakeCountValue(std::optional<int> current, std::optional<int> previous);
PanelValue MakePercentValue(std::optional<float> current, std::optional<float> previous);
PanelValue MakeDurationValue(std::optional<float> current, std::optional<float> previous);

// Returns the value of a panel such as "win_rate". Throws std::invalid_argument if the name is unknown.
PanelValue GetPanelValue(std::string_view name, const std::optional<StatisticsData>& current,
                         const std::optional<StatisticsData>& previous);

}  // namespace statistics
