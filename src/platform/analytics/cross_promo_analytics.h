// Analytics events of the popup that advertises another game.
#pragma once

#include "platform/analytics/vardimont_analytics.h"

namespace platform {

struct CrossPromoAnalytics {
  static void SendCrossPromoPopupShow() { VardimontAnalytics::Create("cross_promo_show").Send(); }
  static void SendCrossPromoPopupAccept() { VardimontAnalytics::Create("cross_promo_accept").Send(); }
  static void SendCrossPromoPopupClose() { VardimontAnalytics::Create("cross_promo_close").Send(); }
};

}  // namespace platform
