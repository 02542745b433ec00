// System functions, such as opening a web page.
#pragma once

#include <string>

namespace core {

struct ApplicationUtils {
  static bool IsInternetConnection();
  static void OpenURL(std::string address);
  static void GoToBackground();
  static void Quit();
};

}  // namespace core
