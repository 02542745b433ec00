// Types for pictures that several owners share, and for functions that load such a picture.
#pragma once

#include <functional>
#include <memory>

#include "base/signal.h"

namespace engine {

class Picture;

using SharedPicture = std::shared_ptr<Picture>;              // unloaded when the last reference is released
using PictureCallback = std::function<void(SharedPicture)>;  // receives null if the picture can't be loaded
// A function that loads a picture. It calls the callback once, either immediately or later, but never after
// the subscription has ended.
using PictureRequest = std::function<base::Subscription(PictureCallback)>;

}  // namespace engine
