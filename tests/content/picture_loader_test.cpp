#include "content/cached/picture_loader.h"

#include <gmock/gmock.h>

#include "base/gzip.h"
#include "engine/draw/picture.h"
#include "engine/web/in_process_transport.h"
#include "tests/support/game_test.h"
#include "tests/support/made_pack.h"

namespace content {
namespace {

using engine::SharedPicture;

class PictureLoaderTest : public test::GameTest, public IApplication {
 protected:
  PictureLoaderTest() {
    _engine.GetWeb().SetTransport(std::make_unique<engine::InProcessTransport>(_engine, [this](const auto&) {
      ++_downloads;
      return engine::ServerResponse{.body = _served, .end = _end};
    }));
  }
  std::string Eaid() const override { return "installation"; }
  std::string Euid() const override { return "player"; }
  std::string Version() const override { return "1.0"; }
  std::string LanguageCode() const override { return "en"; }

  static base::Bytes BundleOf(int width) {
    return test::CreatePack({{"picture.png", test::CreatePng(width, 1)}});
  }
  base::Subscription Ask() {
    return _loader.Request(_cup, [this](SharedPicture picture) { _answers.push_back(std::move(picture)); });
  }
  // Requests the picture and returns its width, or 0 if it can't be loaded.
  int Load() {
    const base::Subscription waiting = Ask();
    RunFrames(30);
    EXPECT_EQ(_answers.size(), 1u);
    const SharedPicture picture = std::exchange(_answers, {}).at(0);
    return picture ? picture->GetTexture().Width() : 0;
  }

  base::Bytes _served = BundleOf(8);
  engine::ServerResponse::Ending _end = engine::ServerResponse::Ending::Complete;
  int _downloads = 0;
  PictureSource _cup{"cup/thumbnail", 0, {"https://cdn.example/"}};
  std::vector<SharedPicture> _answers;
  ENetwork _network{_engine};
  core::ApplicationFolders _folders{_folder / "files"};
  VDCSContentProvider _content{
      {_engine, *this, _network, _folders}, core::FileDataType::OpsContent, "awards"};
  PictureLoader _loader{_content, {.ShippedFolder = _folder / "shipped"}};
};

TEST_F(PictureLoaderTest, AllShareOneDownloadAndOnePictureThatGoesWithTheLast) {
  _loader.Prefetch(_cup);
  const base::Subscription first = Ask(), second = Ask();
  Ask();  // cancelled at once, because the subscription is discarded
  RunFrames(30);
  const base::Subscription third = Ask();
  ASSERT_EQ(_answers.size(), 3u);
  EXPECT_THAT(_answers, testing::Each(testing::AllOf(testing::NotNull(), _answers[0])));
  _answers.resize(1);
  EXPECT_TRUE(_loader.IsLoaded(_cup.Path));
  _answers.clear();
  EXPECT_FALSE(_loader.IsLoaded(_cup.Path));
  EXPECT_EQ(Load(), 8);
  EXPECT_EQ(_downloads, 1);
}

TEST_F(PictureLoaderTest, WhatWasFetchedAheadIsThereOffline) {
  _engine.GetDevice().reachability = engine::Reachability::None;
  EXPECT_EQ(Load(), 0);
  _engine.GetDevice().reachability = engine::Reachability::LocalNetwork;
  _loader.Prefetch(_cup);
  RunFrames(30);
  EXPECT_FALSE(_loader.IsLoaded(_cup.Path));
  _engine.GetDevice().reachability = engine::Reachability::None;
  EXPECT_EQ(Load(), 8);
}

TEST_F(PictureLoaderTest, AConnectionThatDiesSilentlyIsGivenUp) {
  _end = engine::ServerResponse::Ending::Silent;
  const base::Subscription waiting = Ask();
  RunUntil(
      "the failure", [this] { return !_answers.empty(); }, 200);
  EXPECT_EQ(_network.RequestsInProcessNow(), 0);
}

TEST_F(PictureLoaderTest, ABundleWithoutExactlyOnePictureIsFetchedAgain) {
  const std::string png = test::CreatePng(1, 1);
  _log.Expect("damaged picture");
  for (const base::Bytes& bad :
       {test::CreatePack({{"a.png", png}, {"b.png", png}}), test::CreatePack({{"a.png", "text"}})}) {
    _served = bad;
    EXPECT_EQ(Load(), 0);
  }
  _served = BundleOf(8);
  EXPECT_EQ(Load(), 8);
}

TEST_F(PictureLoaderTest, APictureThatTheDiskHasDamagedIsFetchedAnewOnce) {
  const base::Path cached = _folder / "VardimontData/resources/ops/com.vardimont.vdcs/awards" / _cup.Path;
  const base::Bytes bad = test::CreatePack({{"picture.png", "text"}});
  EXPECT_EQ(Load(), 8);
  for (int times = 0; times < 3; ++times) _log.Expect("damaged picture");
  base::WriteFileSafely(cached, bad);
  EXPECT_EQ(Load(), 8);
  EXPECT_EQ(_downloads, 2);

  base::WriteFileSafely(cached, bad);
  _served = bad;
  EXPECT_EQ(Load(), 0);
  EXPECT_EQ(_downloads, 3);
}

TEST_F(PictureLoaderTest, AShippedPictureNeedsNoNetworkUnlessTheCatalogueNamesAnother) {
  for (const char* path : {"shipped/cup/thumbnail", "shipped/new/thumbnail", "secret"})
    base::WriteFileSafely(_folder / path, BundleOf(4));
  _engine.GetDevice().reachability = engine::Reachability::None;
  EXPECT_EQ(Load(), 4);
  _engine.GetDevice().reachability = engine::Reachability::LocalNetwork;
  for (const char* path : {"../secret", ""}) {
    _cup.Path = path;
    EXPECT_EQ(Load(), 0);
  }
  EXPECT_EQ(_downloads, 0);
  _cup.Path = "new/thumbnail";
  _cup.Crc = base::Crc32(_served);
  EXPECT_EQ(Load(), 8);
}

}  // namespace
}  // namespace content
