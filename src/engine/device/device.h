// The device as the game sees it: always the profile's pixels and density, whatever the window measures.
// Every figure can be replaced, so that tests and the driver can turn, darken or silence it.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/geometry.h"
#include "base/signal.h"

namespace engine {

struct DeviceProfile {
  std::string name = "phone";
  int width = 1080;  // pixels, held upright
  int height = 2160;
  float density = 400;  // dots an inch
  bool isTablet = false;

  static DeviceProfile Phone() { return {}; }
  static DeviceProfile SmallPhone() { return {"small-phone", 1080, 1920, 420, false}; }
  static DeviceProfile Tablet() { return {"tablet", 1536, 2048, 264, true}; }
  static const DeviceProfile* Find(std::string_view name);
};

enum class ScreenOrientation { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight };
enum class Reachability { None = 0, Carrier = 1, LocalNetwork = 2 };

struct Language {
  std::string code;     // "en"
  std::string country;  // "US"
  std::string script;
  std::string variant;
};

class Device {
 public:
  explicit Device(DeviceProfile profile, bool isLandscape, std::string language);

  const DeviceProfile& Profile() const { return _profile; }
  int Width() const;  // pixels, as it is held now
  int Height() const;
  float Density() const { return _profile.density; }
  base::Rect SafeArea() const;              // pixels, origin bottom left
  void SetSafeInsets(base::Insets pixels);  // of the upright device, besides the status bar
  int StatusBarHeight() const;              // pixels
  int PointsToPixels(float points) const;   // × density / 160, rounded

  // The screen follows the turned device as soon as the four switches allow it; set, it turns in any case.
  // Both hold from the next frame on.
  ScreenOrientation Orientation() const { return _orientation; }
  void SetOrientation(ScreenOrientation orientation);
  void Turn();  // the player or the driver turns the device by a quarter
  struct MayRotateTo {
    bool portrait = true, portraitUpsideDown = true, landscapeLeft = true, landscapeRight = true;
  };
  MayRotateTo mayRotateTo;

  std::vector<Language> languages;  // in the player's order
  float brightness = 1;             // below 1: a dark layer above everything
  bool isDark = false;              // the system's dark mode
  bool neverSleeps = false;         // while the game has the focus
  int memoryMegabytes = 4096;
  std::string model = "Desktop";
  Reachability reachability = Reachability::LocalNetwork;

  // Opened in the browser where there is one, else only recorded.
  void OpenAddress(std::string address);
  bool hasBrowser = false;
  const std::vector<std::string>& OpenedAddresses() const { return _openedAddresses; }

  base::Signal<> ScreenChanged;  // size, orientation or safe area; raised in step 1 of a frame
  void Step();                   // there

 private:
  bool MayRotateToHeld() const;
  DeviceProfile _profile;
  ScreenOrientation _orientation = ScreenOrientation::Portrait;
  ScreenOrientation _held = ScreenOrientation::Portrait;
  ScreenOrientation _next = ScreenOrientation::Portrait;
  base::Insets _insets;
  bool _hasNewInsets = false;
  std::vector<std::string> _openedAddresses;
};

}  // namespace engine
