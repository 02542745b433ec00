#include "game/levels/selection/level_order_controller.h"

#include "core/reports/config_errors.h"
#include "core/settings/config_controller.h"
#include "game/levels/difficulty/level_data_utils.h"

namespace game {

namespace {
constexpr std::string_view ConfigKey = "level_order";
}  // namespace

LevelOrderController::LevelOrderController(const core::IConfigController& config, bool isAlwaysDisabled,
                                           const LevelDataUtils& difficulties) {
  if (isAlwaysDisabled) return;
  const bool hasExtremeLevels = difficulties.GetLevelsPack() == LevelsPack::DefaultExtreme;
  if (!hasExtremeLevels) {
    core::ReportConfigError("DB did not contain extreme difficulty. level_order parameter cannot be applied",
                            core::HandleError::ReasonType::logic_error);
    return;
  }
  const int orderNumber = config.TryGetValue<int>(ConfigKey).value_or(0);
  if (orderNumber < 0) core::ReportConfigError(ConfigKey);
  const auto order = static_cast<game::LevelOrder>(orderNumber);
  const bool isFixedOrder = order == game::LevelOrder::Line1 || order == game::LevelOrder::Line2;
  if (isFixedOrder) _order = order;
}

}  // namespace game
