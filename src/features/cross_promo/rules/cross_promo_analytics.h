// Analytics events of the popup that advertises another game.
#pragma once

#include "platform/analytics/vardimont_analytics.h"

namespace cross_promo {

struct CrossPromoAnalytics {
  static void SendCrossPromoPopupShow() { platform::VardimontAnalytics::Create("cross_promo_show").Send(); }
  static void SendCrossPromoPopupAccept() {
    platform::VardimontAnalytics::Create("cross_promo_accept").Send();
  }
  static void SendCrossPromoPopupClose() { platform::VardimontAnalytics::Create("cross_promo_close").Send(); }
};

}  // namespace cross_promo
