// Shows the statistics in their own window.
#pragma once

#include "core/services/project_context.h"
#include "features/statistics/screens/statistics_browser.h"
#include "menu/tab_bar_tabs_provider.h"
#include "ui/controls/tab_bar_controller.h"
#include "ui/windows/base_window_view.h"
#include "ui/windows/window_controller.h"

namespace statistics {

class StatisticsWindowView final : public ui::BaseWindowView,
                                   public ui::IShowAnimation,
                                   public ui::IHideAnimation {
 public:
  // Fields: browser, tabBar, done, back, fade; plus those of the base class
  void Describe(engine::Fields& fields) override;
  void PlayShow(ui::Action showLogic, ui::Action onComplete) override;
  void PlayHide(ui::Action hideLogic, ui::Action onComplete) override;

  enum class Navigation { TabBar, DoneButton, BackButton };
  void ShowNavigation(Navigation navigation);
  void Subscribe(const ui::Action& onClose, std::function<void(base::TabBarButtonType)> onTabBar);
  using ui::BaseWindowView::Subscribe;
  StatisticsBrowser& Browser() const { return *_browser; }
  ui::TabBarController& TabBar() const { return *_tabBar; }

 private:
  void ShowLogic(ui::Action onComplete) override;
  void OnUnsubscribe() override;
  void Fade(float from, float to, ui::Action onComplete);

  base::Ref<StatisticsBrowser> _browser;
  base::Ref<ui::TabBarController> _tabBar;
  base::Ref<ui::VardButton> _doneButton;
  base::Ref<ui::VardButton> _backButton;
  base::Ref<engine::Image> _fadeImage;
};

class StatisticsWindowController final : public ui::AbstractWindowController<StatisticsWindowView>,
                                         public ui::IOpen<menu::StatisticsWindowSettings> {
 public:
  std::string ScreenId() const override;
  void Open(menu::StatisticsWindowSettings settings) override;
  bool OnBackKey() override;

 private:
  void OnSubscribe() override;
  void OnTabBar(base::TabBarButtonType tab);
  void OnCloseClick();

  menu::TabBarTabsProvider& _tabs = core::ProjectContext::Get<menu::TabBarTabsProvider>();
  menu::StatisticsWindowSettings _settings;
};

}  // namespace statistics
