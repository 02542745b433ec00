// UBSAN_OPTIONS=halt_on_error=0 lists all undefined behaviour of a run instead.
extern "C" const char* __ubsan_default_options() {
  return "halt_on_error=1:print_stacktrace=1";
}

// A failed assertion of the standard library tells where it was, and a phone would have ended the game long
// before it has that much memory; the rest is for speed.
extern "C" const char* __asan_default_options() {
  return "handle_abort=1:hard_rss_limit_mb=2000:detect_stack_use_after_return=0:quarantine_size_mb=64:malloc_"
         "context_size=8";
}
