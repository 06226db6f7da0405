#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

class Painter;

struct WindowOptions {
  std::string title;
  int width = 0, height = 0;  // 0: 1600 × 900, or what the screen has room for in that shape
  bool shown = true;          // false: draws all the same, without a screen
};

// Pixels as they stand on the screen: RGBA, rows from above.
struct Screenshot {
  int width = 0, height = 0;
  std::vector<uint8_t> pixels;
  uint32_t color(int x, int y) const;  // 0xRRGGBB
  bool write(const std::filesystem::path& png) const;
};

// The program's window. It hands its input to the stage and shows what the stage draws.
class Window {
 public:
  explicit Window(const WindowOptions& options);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  void run();   // steps and draws until the device is told to leave
  void draw();  // now, whether or not anything changed
  Screenshot screenshot();

 private:
  struct System;
  void handOver();  // all input that waits
  std::unique_ptr<System> system_;
  std::unique_ptr<Painter> painter_;
};
