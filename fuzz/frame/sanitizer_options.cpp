// Stop at the first undefined behaviour. To list all errors instead, set UBSAN_OPTIONS=halt_on_error=0.
extern "C" const char* __ubsan_default_options() {
  return "halt_on_error=1:print_stacktrace=1";
}

// `handle_abort` shows which assertion of the standard library has failed. The memory limit is 2 GB, because
// a phone would close the game long before that. The other options make the program faster.
extern "C" const char* __asan_default_options() {
  return "handle_abort=1:hard_rss_limit_mb=2000:detect_stack_use_after_return=0:quarantine_size_mb=64:malloc_"
         "context_size=8";
}
