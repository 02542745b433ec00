// A picture that belongs to those who show it, and how to ask for one that may take a while.
#pragma once

#include <functional>
#include <memory>

#include "base/signal.h"

namespace engine {

class Picture;

using SharedPicture = std::shared_ptr<Picture>;              // unloaded when the last one lets go
using PictureCallback = std::function<void(SharedPicture)>;  // none: it can't be had
// Calls back once, inside the call or later; never after the subscription has ended.
using PictureRequest = std::function<base::Subscription(PictureCallback)>;

}  // namespace engine
