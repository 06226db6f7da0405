// 10,000 moving sprites, each a node, and beside them the same pixels by bare GL calls.

#include <GLES3/gl3.h>
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <random>

#include "engine/Window.h"
#include "engine/scene/Image.h"
#include "engine/scene/Stage.h"

namespace {

constexpr int SPRITES = 10000, WIDTH = 1600, HEIGHT = 900;
// Sprite sizes must not exceed this, or frame() would get zero columns and divide by zero. The
// sizes used, 32 and 4, also divide it without a remainder.
constexpr int SHEET = 256;  // pixels of the atlas on each side

// A crowd that drifts across the screen. Places are in pixels.
class Crowd {
 public:
  explicit Crowd(int size) : size_(static_cast<float>(size)) {
    // A fixed seed gives both benchmarks the same crowd for the same size, so their times can be
    // compared.
    std::mt19937 random(1);
    auto upTo = [&](float limit) { return std::uniform_real_distribution<float>(0, limit)(random); };
    for (Point& place : places_) place = {upTo(WIDTH - size_), upTo(HEIGHT - size_)};
    for (Point& speed : speeds_) speed = {upTo(4) - 2, upTo(4) - 2};
  }

  // Looks one step ahead and turns a speed round before it would carry the sprite over the edge.
  // With size 32 the limit for x is 1568: from 1567 at speed 2 the next place would be 1569, so
  // the speed becomes -2 and the sprite goes to 1565.
  void move() {
    for (size_t i = 0; i < SPRITES; ++i) {
      Point next = places_[i] + speeds_[i];
      if (next.x < 0 || next.x > WIDTH - size_) speeds_[i].x *= -1;
      if (next.y < 0 || next.y > HEIGHT - size_) speeds_[i].y *= -1;
      places_[i] = places_[i] + speeds_[i];
    }
  }

  Point place(size_t i) const { return places_[i]; }
  Rect frame(size_t i) const {  // in the sheet
    // Sprites share the cells in turn. Size 32 gives 8 columns and 64 cells, so sprite 75 gets
    // cell 11, in column 3 and row 1, at (96, 32).
    int columns = SHEET / static_cast<int>(size_), cell = static_cast<int>(i) % (columns * columns);
    return {static_cast<float>(cell % columns) * size_, static_cast<float>(cell / columns) * size_, size_,
            size_};
  }

 private:
  float size_;
  std::vector<Point> places_{SPRITES}, speeds_{SPRITES};
};

std::shared_ptr<Texture> sheet() {
  std::vector<uint8_t> pixels(SHEET * SHEET * 4);
  // Each fourth byte is alpha and stays 255, so the sheet is opaque; the others just vary.
  for (size_t i = 0; i < pixels.size(); ++i) pixels[i] = static_cast<uint8_t>(i % 4 == 3 ? 255 : i * 7 % 251);
  return std::make_shared<Texture>(SHEET, SHEET, pixels.data());
}

struct Screen {
  Stage stage;
  Window window{{.title = "bench", .width = WIDTH, .height = HEIGHT, .shown = false}};
};

void Sprites(benchmark::State& state) {
  Screen screen;
  Crowd crowd(static_cast<int>(state.range(0)));
  auto texture = sheet();
  // Scales the scene so that its children can be placed in window pixels, as in BareGL.
  float toLogical = screen.stage.width() / WIDTH;
  Node& scene = screen.stage.root().add();
  scene.scale(toLogical);
  std::vector<Image*> sprites;
  for (size_t i = 0; i < SPRITES; ++i) {
    Picture picture(texture);
    picture.area = crowd.frame(i);
    picture.size = {picture.area.width, picture.area.height};
    sprites.push_back(&scene.add<Image>(picture));
  }
  for (auto _ : state) {
    crowd.move();
    for (size_t i = 0; i < SPRITES; ++i) sprites[i]->position(crowd.place(i).x, crowd.place(i).y);
    screen.stage.step();
    screen.window.draw();
    // Waits until the card has finished, so that each pass is charged with its own drawing.
    glFinish();
  }
}

GLuint program() {
  auto compile = [](GLenum kind, const char* source) {
    GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    return shader;
  };
  GLuint program = glCreateProgram();
  glAttachShader(program, compile(GL_VERTEX_SHADER, R"(#version 300 es
layout(location = 0) in vec4 corner;
out vec2 place;
void main() { gl_Position = vec4(corner.xy, 0.0, 1.0); place = corner.zw; })"));
  glAttachShader(program, compile(GL_FRAGMENT_SHADER, R"(#version 300 es
precision mediump float;
in vec2 place;
uniform sampler2D sheet;
out vec4 pixel;
void main() { pixel = texture(sheet, place); })"));
  glLinkProgram(program);
  return program;
}

void BareGL(benchmark::State& state) {
  // Comes before all GL calls, which need the window's context.
  Screen screen;
  Crowd crowd(static_cast<int>(state.range(0)));
  auto texture = sheet();
  auto size = static_cast<float>(state.range(0));
  // Four corners for each sprite, with four floats each: x and y on the screen, then x and y in
  // the sheet.
  std::vector<float> corners(SPRITES * 16);
  std::vector<GLuint> order;
  // Corners run top left, top right, bottom left, bottom right. The two triangles share the
  // diagonal from 1 to 2.
  for (GLuint i = 0; i < SPRITES * 4; i += 4)
    order.insert(order.end(), {i, i + 1, i + 2, i + 1, i + 3, i + 2});

  GLuint buffers[2];
  glGenBuffers(2, buffers);
  glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(order.size() * sizeof(GLuint)), order.data(),
               GL_STATIC_DRAW);
  glEnableVertexAttribArray(0);
  // Takes its data from the array buffer bound at this moment, so the binding above has to come
  // first.
  glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, 0, nullptr);
  glUseProgram(program());
  glBindTexture(GL_TEXTURE_2D, texture->id());
  glViewport(0, 0, WIDTH, HEIGHT);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);

  for (auto _ : state) {
    crowd.move();
    float* corner = corners.data();
    for (size_t i = 0; i < SPRITES; ++i) {
      Rect frame = crowd.frame(i);
      for (int side = 0; side < 4; ++side) {
        // Side 3 is right and below. The lines that follow map pixels to the range from -1 to 1,
        // with y turned upwards: x 800 becomes 0, and y 0 becomes 1.
        float right = static_cast<float>(side % 2) * size, below = static_cast<float>(side / 2) * size;
        *corner++ = (crowd.place(i).x + right) * 2 / WIDTH - 1;
        *corner++ = 1 - (crowd.place(i).y + below) * 2 / HEIGHT;
        *corner++ = (frame.x + right) / SHEET;
        *corner++ = (frame.y + below) / SHEET;
      }
    }
    glClear(GL_COLOR_BUFFER_BIT);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof(float)), corners.data(),
                 GL_STREAM_DRAW);
    glDrawElements(GL_TRIANGLES, SPRITES * 6, GL_UNSIGNED_INT, nullptr);
    SDL_GL_SwapWindow(SDL_GL_GetCurrentWindow());
    glFinish();
  }
}

BENCHMARK(Sprites)->Arg(32)->Arg(4)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
BENCHMARK(BareGL)->Arg(32)->Arg(4)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

}  // namespace
