// The statistics page as shown inside the "Me" tab.
#pragma once

#include "features/me/window_content.h"
#include "features/statistics/screens/statistics_browser.h"

namespace statistics {

class MeStatisticsWindowContent final : public me::AbstractWindowContent {
 public:
  void Describe(engine::Fields& fields) override { fields("browser", _browser); }

  void OnInit(const std::any& data) override;  // menu::StatisticsWindowSettings, or empty
  void OnSubscribe() override { _browser->Subscribe(); }
  void OnUnsubscribe() override { _browser->Unsubscribe(); }
  void ShowLogic() override;

 private:
  base::Ref<StatisticsBrowser> _browser;
};

}  // namespace statistics
