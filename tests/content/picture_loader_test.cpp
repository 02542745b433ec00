/*
 * Tests where a picture comes from: memory, the cached file, the shipped folder or a download. The
 * fixture is also the server: each request raises `_downloads` and gets the current
 * `_servedPackage`, which tests replace between loads. The width tells the sources apart, with 8
 * for the served package and 4 for the shipped one, and 0 stands for a failure. A request lasts
 * only as long as its subscription.
 */
#include "content/cached/picture_loader.h"

#include <gmock/gmock.h>

#include "base/checksum.h"
#include "engine/draw/picture.h"
#include "engine/draw/texture.h"
#include "engine/web/in_process_transport.h"
#include "tests/support/game_test.h"
#include "tests/support/made_pack.h"

namespace content {
namespace {

using engine::SharedPicture;

class PictureLoaderTest : public test::GameTest, public IApplication {
 protected:
  PictureLoaderTest() {
    // The lambda reads the members at each request, so later changes to the package or its ending
    // take effect.
    _engine.GetWeb().SetTransport(std::make_unique<engine::InProcessTransport>(_engine, [this](const auto&) {
      ++_downloads;
      return engine::ServerResponse{.body = _servedPackage, .end = _ending};
    }));
  }
  std::string Eaid() const override { return "installation"; }
  std::string Euid() const override { return "player"; }
  std::string Version() const override { return "1.0"; }
  std::string LanguageCode() const override { return "en"; }

  static base::Bytes CreatePackage(int width) {
    return test::CreatePack({{"picture.png", test::CreatePng(width, 1)}});
  }
  base::Subscription RequestCup() {
    return _loader.Request(
        _cupPicture, [this](SharedPicture picture) { _receivedPictures.push_back(std::move(picture)); });
  }
  // Requests the picture and returns its width, or 0 if it can't be loaded.
  int LoadCupAndGetWidth() {
    // Has to stay alive while the frames run, because disposing of it cancels the request.
    const base::Subscription waiting = RequestCup();
    RunFrames(30);
    EXPECT_EQ(_receivedPictures.size(), 1u);
    // Emptying the list leaves this variable as the test's only owner. The picture is released on
    // return, so the next call can't find it in memory.
    const SharedPicture picture = std::exchange(_receivedPictures, {}).at(0);
    return picture ? picture->GetTexture().Width() : 0;
  }

  base::Bytes _servedPackage = CreatePackage(8);
  engine::ServerResponse::Ending _ending = engine::ServerResponse::Ending::Complete;
  int _downloads = 0;
  PictureSource _cupPicture{"cup/thumbnail", 0, {"https://cdn.example/"}};
  std::vector<SharedPicture> _receivedPictures;
  ENetwork _network{_engine};
  core::ApplicationFolders _folders{_folder / "files"};
  // Refers to the network and the folders, and the loader refers to it in turn, so these members
  // have to be declared in this order.
  VDCSContentProvider _content{
      {_engine, *this, _network, _folders}, core::FileDataType::OpsContent, "awards"};
  PictureLoader _loader{_content, {.ShippedFolder = _folder / "shipped"}};
};

TEST_F(PictureLoaderTest, AllRequestsShareOneDownloadAndOnePicture) {
  _loader.Prefetch(_cupPicture);
  const base::Subscription first = RequestCup(), second = RequestCup();
  // The cancellation must not stop the download that the other two requests share.
  RequestCup().Dispose();  // cancels the request
  RunFrames(30);
  // No frame runs after this request: the picture is still loaded, so the callback is called at
  // once.
  const base::Subscription third = RequestCup();
  ASSERT_EQ(_receivedPictures.size(), 3u);
  const auto isSamePicture = testing::AllOf(testing::NotNull(), _receivedPictures[0]);
  EXPECT_THAT(_receivedPictures, testing::Each(isSamePicture));
  EXPECT_EQ(_downloads, 1);
}

TEST_F(PictureLoaderTest, ReleasesAPictureWithItsLastOwnerAndReloadsItFromTheDisk) {
  const base::Subscription first = RequestCup(), second = RequestCup();
  RunFrames(30);
  // Drops one of two owners, which isn't enough to release the picture.
  _receivedPictures.resize(1);
  EXPECT_TRUE(_loader.IsLoaded(_cupPicture.Path));
  _receivedPictures.clear();
  // Both subscriptions still exist, so they don't count as owners.
  EXPECT_FALSE(_loader.IsLoaded(_cupPicture.Path));
  EXPECT_EQ(LoadCupAndGetWidth(), 8);
  EXPECT_EQ(_downloads, 1);
}

TEST_F(PictureLoaderTest, APrefetchedPictureIsAvailableOffline) {
  _engine.GetDevice().reachability = engine::Reachability::None;
  EXPECT_EQ(LoadCupAndGetWidth(), 0);
  _engine.GetDevice().reachability = engine::Reachability::LocalNetwork;
  _loader.Prefetch(_cupPicture);
  RunFrames(30);
  // A prefetch only stores the package on the disk, without loading the picture.
  EXPECT_FALSE(_loader.IsLoaded(_cupPicture.Path));
  _engine.GetDevice().reachability = engine::Reachability::None;
  EXPECT_EQ(LoadCupAndGetWidth(), 8);
}

TEST_F(PictureLoaderTest, FailsIfTheServerNeverResponds) {
  _ending = engine::ServerResponse::Ending::Silent;
  const base::Subscription request = RequestCup();
  const double maxSeconds = 200;
  RunUntil(
      "the failure", [this] { return !_receivedPictures.empty(); }, maxSeconds);
  // A request that timed out must also leave the network's count of running requests.
  EXPECT_EQ(_network.RequestsInProcessNow(), 0);
}

TEST_F(PictureLoaderTest, DownloadsAPackageAgainIfItDoesNotContainExactlyOnePicture) {
  const std::string png = test::CreatePng(1, 1);
  const base::Bytes packageWithTwoPictures = test::CreatePack({{"a.png", png}, {"b.png", png}});
  const base::Bytes packageWithDamagedPicture = test::CreatePack({{"a.png", "text"}});
  // Expected once: only the package with the text in place of an image logs this. The one with two
  // pictures fails without it.
  _log.Expect("damaged picture");
  for (const base::Bytes& invalidPackage : {packageWithTwoPictures, packageWithDamagedPicture}) {
    _servedPackage = invalidPackage;
    EXPECT_EQ(LoadCupAndGetWidth(), 0);
  }
  // An invalid package must not stay in the cache, or this download would never happen.
  _servedPackage = CreatePackage(8);
  EXPECT_EQ(LoadCupAndGetWidth(), 8);
}

TEST_F(PictureLoaderTest, DownloadsAPictureAgainOnceIfTheCachedFileIsDamaged) {
  const base::Path cachedFile =
      _folder / "VardimontData/resources/ops/com.vardimont.vdcs/awards" / _cupPicture.Path;
  const base::Bytes damagedPackage = test::CreatePack({{"picture.png", "text"}});
  EXPECT_EQ(LoadCupAndGetWidth(), 8);
  // One message for the first damaged file, then two in the second half: for the cached file and
  // for its equally damaged replacement.
  for (int i = 0; i < 3; ++i) _log.Expect("damaged picture");
  base::WriteFileSafely(cachedFile, damagedPackage);
  EXPECT_EQ(LoadCupAndGetWidth(), 8);
  // The first load and one repair.
  EXPECT_EQ(_downloads, 2);

  base::WriteFileSafely(cachedFile, damagedPackage);
  _servedPackage = damagedPackage;
  EXPECT_EQ(LoadCupAndGetWidth(), 0);
  // Just one more download: a second damaged package ends the attempt instead of starting a loop.
  EXPECT_EQ(_downloads, 3);
}

TEST_F(PictureLoaderTest, LoadsAShippedPictureWithoutTheNetwork) {
  base::WriteFileSafely(_folder / "shipped/cup/thumbnail", CreatePackage(4));
  _engine.GetDevice().reachability = engine::Reachability::None;
  EXPECT_EQ(LoadCupAndGetWidth(), 4);
}

TEST_F(PictureLoaderTest, DownloadsAPictureThatDiffersFromTheShippedOne) {
  base::WriteFileSafely(_folder / "shipped/cup/thumbnail", CreatePackage(4));
  // The shipped package has another checksum, so it is passed over and the download with width 8
  // is used.
  _cupPicture.Crc = base::Crc32(_servedPackage);
  EXPECT_EQ(LoadCupAndGetWidth(), 8);
}

TEST_F(PictureLoaderTest, RejectsInvalidPathsWithoutADownload) {
  // From the shipped folder "../secret" leads to this valid package, so a loader that followed the
  // path would return 4.
  base::WriteFileSafely(_folder / "secret", CreatePackage(4));
  for (const char* invalidPath : {"../secret", ""}) {
    _cupPicture.Path = invalidPath;
    EXPECT_EQ(LoadCupAndGetWidth(), 0);
  }
  EXPECT_EQ(_downloads, 0);
}

}  // namespace
}  // namespace content
