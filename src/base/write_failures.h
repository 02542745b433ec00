// Heard when something that belongs to the player could not be written: the disk is full or locked, or the
// folder isn't there. On the main thread.
#pragma once

#include "base/signal.h"

namespace base {

Signal<>& WriteFailed();

}  // namespace base
