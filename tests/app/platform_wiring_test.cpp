#include "platform/notifications/notifications_controller.h"
#include "platform/views/root_canvas.h"
#include "tests/support/started_game.h"
#include "ui/windows/windows_manager.h"

namespace app {
namespace {

using PlatformWiringTest = test::StartedGame;

TEST_F(PlatformWiringTest, RemindersAreCancelledWhenThePlayerReturns) {
  Start();
  RunSeconds(1);
  auto& notifications = Get<platform::NotificationsController>();
  const base::DateTime tomorrow = _engine.GetRuntime().clock->Now().AddDays(1);
  for (const int seconds : {0, 599, 600})
    notifications.AddNotification({std::to_string(seconds), "title", "text", tomorrow.AddSeconds(seconds)});
  const auto& scheduled = Get<platform::SimulatedDevice>().Notifications();
  EXPECT_EQ(scheduled.size(), 2u) << "two of them are less than ten minutes apart";
  GoAway(5);
  EXPECT_TRUE(scheduled.empty());
}

TEST_F(PlatformWiringTest, RemindersStayOffWhenThePlayerRefusesThem) {
  Start(R"({"notifications":false})");
  RunSeconds(1);
  ASSERT_EQ(Scene(), "Menu");
  EXPECT_FALSE(Get<platform::NotificationsController>().IsEnabled());
}

TEST_F(PlatformWiringTest, TheRootCanvasIsThatOfTheScenesWindows) {
  Start();
  EXPECT_EQ(platform::RootCanvas::Canvas(), nullptr);
  RunSeconds(1);
  ASSERT_NE(platform::RootCanvas::Canvas(), nullptr);
  EXPECT_EQ(&platform::RootCanvas::Canvas()->node(), &Get<ui::WindowsManager>().node());
}

}  // namespace
}  // namespace app
