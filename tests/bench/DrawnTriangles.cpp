/*
 * Records the quads that a callback draws to the window, then replays them with bare GL calls.
 * While a recording is made, the replaced glDrawElements copies vertices, texture name and clip
 * before it passes the call on; at other times, replay included, it only passes it on.
 */
#include "tests/bench/DrawnTriangles.h"

#include <GLES3/gl3.h>
#include <dlfcn.h>

namespace {

DrawnTriangles* noting = nullptr;

constexpr size_t INDICES = 6, CORNERS = 4;  // of a quad

int stateOf(GLenum name) {
  int value = 0;
  glGetIntegerv(name, &value);
  return value;
}

}  // namespace

void note(int indices, const void* first) {
  if (!noting || stateOf(GL_FRAMEBUFFER_BINDING) != 0) return;  // what is drawn aside is drawn once
  // The pointer is a byte offset into the index buffer: 48 is index 12, so quad 2, whose corners
  // start at vertex 8. This holds only while quads lie in order, four corners each.
  const size_t firstQuad = reinterpret_cast<size_t>(first) / sizeof(GLuint) / INDICES;
  const size_t corners = static_cast<size_t>(indices) / INDICES * CORNERS;
  const auto bytes = static_cast<GLsizeiptr>(corners * sizeof(Painter::Vertex));
  const auto start = static_cast<GLintptr>(firstQuad * CORNERS * sizeof(Painter::Vertex));
  const auto* vertices =
      static_cast<const Painter::Vertex*>(glMapBufferRange(GL_ARRAY_BUFFER, start, bytes, GL_MAP_READ_BIT));
  noting->corners_.insert(noting->corners_.end(), vertices, vertices + corners);
  glUnmapBuffer(GL_ARRAY_BUFFER);

  DrawnTriangles::Call call{stateOf(GL_TEXTURE_BINDING_2D), indices, {}};
  glGetIntegerv(GL_SCISSOR_BOX, call.clip.data());
  noting->calls_.push_back(call);
}

// Stands before the driver's own function in this program.
extern "C" void glDrawElements(GLenum mode, GLsizei count, GLenum type, const void* first) {
  static const auto driver = reinterpret_cast<decltype(&glDrawElements)>(dlsym(RTLD_NEXT, "glDrawElements"));
  note(count, first);
  driver(mode, count, type, first);
}

DrawnTriangles::DrawnTriangles(const std::function<void()>& draw) {
  noting = this;
  draw();
  noting = nullptr;
}

void DrawnTriangles::draw() const {
  // Clearing obeys the scissor, so it is off until the whole window is cleared.
  glDisable(GL_SCISSOR_TEST);
  glClear(GL_COLOR_BUFFER_BIT);
  glEnable(GL_SCISSOR_TEST);
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners_.size() * sizeof(Painter::Vertex)),
               corners_.data(), GL_STREAM_DRAW);
  // The recorded vertices lie packed from 0, so offsets are counted anew: a call of 12 indices
  // moves the next one on by 48 bytes.
  size_t first = 0;
  for (const Call& call : calls_) {
    glScissor(call.clip[0], call.clip[1], call.clip[2], call.clip[3]);
    glBindTexture(GL_TEXTURE_2D, static_cast<GLuint>(call.texture));
    glDrawElements(GL_TRIANGLES, call.indices, GL_UNSIGNED_INT, reinterpret_cast<void*>(first));
    first += static_cast<size_t>(call.indices) * sizeof(GLuint);
  }
}
