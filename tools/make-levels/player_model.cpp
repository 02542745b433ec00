#include "tools/make-levels/player_model.h"

#include <cmath>
#include <map>
#include <stdexcept>

namespace make_levels {

namespace {
constexpr double SpreadOfPlayers = 0.3;
constexpr double FractionWithinTimeLimit = 0.75;
constexpr double PercentWhoTry = 97;
constexpr double FractionStayingEachMinute = 0.98;

double SecondsForStep(const std::string& name) {
  static const std::map<std::string, double> Seconds{
      {"last_free_cell", 4},
      {"last_remaining_cell", 9},
      {"last_remaining_cell_line", 30},
      {"last_possible_number", 35},
      {"obvious_singles", 15},
      {"hidden_singles", 25},
      {"obvious_pairs", 50},
      {"obvious_triples", 80},
      {"hidden_pairs", 70},
      {"hidden_triples", 110},
      {"pointing_pairs", 45},
      {"pointing_triples", 50},
      {"box_line_reduction_pairs", 55},
      {"box_line_reduction_triples", 60},
      {"x_wing", 150},
      {"y_wing", 160},
      {"swordfish", 260},
      {"bowman", 420},
      {"cage_sum", 8},
      {"rule_of_45", 30},
  };
  const auto step = Seconds.find(name);
  if (step == Seconds.end()) throw std::runtime_error("no typical time is defined for the step " + name);
  return step->second;
}
}  // namespace

double TypicalSeconds(std::span<const std::string> stepNames, const Level& level) {
  double seconds = 0;
  for (std::size_t step = 0; step < stepNames.size(); ++step)
    seconds += level.steps.at(step) * SecondsForStep(stepNames[step]);
  return seconds;
}

double SecondsForFastest(double fractionOfPlayers, double typicalSeconds) {
  const double odds = fractionOfPlayers / (1 - fractionOfPlayers);
  return typicalSeconds * std::pow(odds, SpreadOfPlayers);
}

int TimeLimitMinutes(double typicalSeconds) {
  return static_cast<int>(std::ceil(SecondsForFastest(FractionWithinTimeLimit, typicalSeconds) / 60));
}

double WinRate(double typicalSeconds) {
  return PercentWhoTry * std::pow(FractionStayingEachMinute, typicalSeconds / 60);
}

}  // namespace make_levels
