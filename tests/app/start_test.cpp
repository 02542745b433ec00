#include "app/start_game.h"
#include "app/start_options.h"
#include "engine/content/assets.h"
#include "engine/draw/image.h"
#include "engine/scene/layout_file.h"
#include "engine/text/text.h"
#include "tests/support/game_test.h"
#include "ui/themes/palette_components.h"

namespace app {
namespace {

using ShippedAssets = test::GameTest;

TEST_F(ShippedAssets, EveryLayoutLoadsWithItsPicturesAndFonts) {
  RegisterTypes(_engine.GetTypes());
  for (const char* folder : {"layouts/", "scenes/"})
    for (const std::string& name : _engine.GetAssets().FindNames(folder)) {
      std::unique_ptr<engine::Node> root;
      EXPECT_NO_THROW(root = _engine.GetAssets().LoadLayoutFile(name)->Build(_engine));
      if (!root) continue;
      const std::size_t logEntriesBefore = _log.Entries().size();
      for (const auto* image : root->GetAllInChildren<engine::Image>()) image->GetPicture();
      for (const auto* pictures : root->GetAllInChildren<ui::ThemePictures>())
        for (const std::string& picture : pictures->PictureNames())
          if (!picture.empty()) _engine.GetAssets().Find<engine::Picture>(picture);
      for (const auto* text : root->GetAllInChildren<engine::Text>()) text->PreferredWidth();
      EXPECT_EQ(_log.Entries().size(), logEntriesBefore) << "missing in " << name;
    }
}

TEST(StartOptions, ReadsAllOptions) {
  StartOptions options;
  std::string error;
  const char* arguments[] = {"--data", "saves",       "--device",
                             "tablet", "--landscape", "--language",
                             "ar",     "--now",       "2026-01-31T10:20:30Z",
                             "--seed", "7",           "--theme",
                             "2",      "--zone",      "-03:30"};
  ASSERT_TRUE(ReadStartOptions(arguments, options, error)) << error;
  EXPECT_EQ(options.engine.dataFolder, "saves");
  EXPECT_TRUE(options.engine.device.isTablet);
  EXPECT_TRUE(options.engine.isLandscape);
  EXPECT_EQ(options.engine.language, "ar");
  EXPECT_EQ(options.engine.now->ToString("yyyy-MM-dd HH:mm:ss"), "2026-01-31 10:20:30");
  EXPECT_EQ(options.engine.seed, 7u);
  EXPECT_EQ(options.theme, 2);
  EXPECT_EQ(options.utcOffset, base::TimeSpan::FromHours(-3.5));
}

TEST(StartOptions, RejectsInvalidOptions) {
  const std::vector<const char*> invalidArguments[] = {
      {"--fast"},           {"--data"},           {"--device", "watch"}, {"--now", "2026-02-31T10:00:00Z"},
      {"--language", "xx"}, {"--seed", "x"},      {"--theme", "4"},      {"--config", "no/such/file"},
      {"--zone", "5"},      {"--zone", "+05:60"}, {"--start", "jigsaw"}, {"--start", "chess", "easy"}};
  for (const auto& arguments : invalidArguments) {
    StartOptions options;
    std::string error;
    EXPECT_FALSE(ReadStartOptions(arguments, options, error)) << arguments[0];
  }
}

}  // namespace
}  // namespace app
