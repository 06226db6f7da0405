/*
 * Gathers everything to be painted as quads and hands them to OpenGL in batches, in the order of
 * painting. picture(), fill() and line() make corners, and quad() adds them to the last batch or
 * opens another when texture or tone differ; a change of clip or light opens one too. flush()
 * uploads the corners and draws the batches. Painting belongs between begin() and end().
 * beginPicture() and endPicture() turn it aside into a texture and may be nested; each target has
 * its own clips and light.
 */
#include "engine/render/Painter.h"

#include <GLES3/gl3.h>

#include <cstddef>

namespace {

// Corners of different colors are what sends a batch to the rich program in draw().
bool isGraded(const std::array<Painter::Vertex, 4>& corners) {
  auto sameAsFirst = [&](const Painter::Vertex& corner) { return corner.color == corners[0].color; };
  return !std::all_of(corners.begin(), corners.end(), sameAsFirst);
}

Coloring coloringOf(Tone tone) {
  switch (tone) {
    case Tone::AsPainted:
      break;
    case Tone::Down:
      return {.gain = 0.74f};
    case Tone::Hover:
      return {.gain = 1.12f, .light = 0.05f};
    case Tone::Disabled:
      return {.gain = 0.8f, .light = 0.11f, .grey = 1};
  }
  return {};
}

Fading fadingBetween(const Rect& whole, const Rect& edges) {
  // One over the width of the fading strip: 10 units give 0.1 for each. A side that isn't cut off
  // has no strip and gets 0, which also avoids dividing by 0.
  auto over = [](float width) { return width > 0 ? 1 / width : 0; };
  return {{whole.x, whole.y, whole.right(), whole.bottom()},
          {over(whole.x - edges.x), over(whole.y - edges.y), over(edges.right() - whole.right()),
           over(edges.bottom() - whole.bottom())}};
}

// Steps of an eighth keep places between pixels in 16 bits, up to 8191 pixels into a texture.
uint16_t eighths(float pixels) { return static_cast<uint16_t>(pixels * 8 + 0.5f); }

}  // namespace

uint32_t ink(Color color, float alpha) {
  auto strength = static_cast<uint32_t>(std::clamp(alpha, 0.f, 1.f) * 255 + 0.5f);
  uint32_t red = color >> 16 & 255, green = color >> 8 & 255, blue = color & 255;
  if (strength != 255) {
    // Colors are multiplied by their alpha in advance, which the blending in flush() counts on.
    // 0xFF8000 at alpha 0.5 has strength 128, so red becomes 128, green 64 and blue 0.
    red = (red * strength + 127) / 255;
    green = (green * strength + 127) / 255;
    blue = (blue * strength + 127) / 255;
  }
  return red | green << 8 | blue << 16 | strength << 24;
}

Painter::Painter() {
  forgetTextures();
  std::array<uint8_t, 4 * 4 * 4> opaque;
  opaque.fill(255);
  white_ = std::make_shared<Texture>(4, 4, opaque.data());

  glGenVertexArrays(1, &vertexArray_);
  glGenBuffers(1, &vertexBuffer_);
  glGenBuffers(1, &indexBuffer_);
  // The vertex array remembers the index buffer bound while it is bound itself, and each field the
  // vertex buffer bound at that moment. So all three are bound before the fields are described,
  // and upload() gets the indices back with the vertex array alone.
  glBindVertexArray(vertexArray_);
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
  auto field = [](GLuint index, GLint count, GLenum type, GLboolean normalised, size_t offset) {
    glEnableVertexAttribArray(index);
    glVertexAttribPointer(index, count, type, normalised, sizeof(Vertex), reinterpret_cast<void*>(offset));
  };
  field(0, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, x));
  // Not normalised, so the shader receives the eighths as they are; the color bytes below arrive
  // as 0 to 1.
  field(1, 2, GL_UNSIGNED_SHORT, GL_FALSE, offsetof(Vertex, u));
  field(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, color));
}

Painter::~Painter() {
  glDeleteBuffers(1, &vertexBuffer_);
  glDeleteBuffers(1, &indexBuffer_);
  glDeleteVertexArrays(1, &vertexArray_);
}

void Painter::begin(int pixelWidth, int pixelHeight, Size logical, Color background) {
  target_ = {.pixelWidth = pixelWidth,
             .pixelHeight = pixelHeight,
             .logical = logical,
             .pixelScale = static_cast<float>(pixelWidth) / logical.width};
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  // Clearing respects the scissor, which flush() leaves switched on; the last clip would otherwise
  // limit it.
  glDisable(GL_SCISSOR_TEST);
  glClearColor(static_cast<float>(background >> 16 & 255) / 255,
               static_cast<float>(background >> 8 & 255) / 255, static_cast<float>(background & 255) / 255,
               1);
  glClear(GL_COLOR_BUFFER_BIT);
}

void Painter::end() { flush(); }

void Painter::picture(const Look& look, const Picture& picture, const Rect& at) {
  if (!picture || picture.size.width <= 0 || picture.size.height <= 0) return;
  // The area counts in the texture's pixels, size and offset in logical units. An area 40 wide at
  // scale 2 is 20 units, and 10 when a picture 100 wide is drawn 50 wide.
  float stretchX = at.width / picture.size.width, stretchY = at.height / picture.size.height;
  float scale = picture.texture->scale();
  float left = at.x + picture.offset.x * stretchX, top = at.y + picture.offset.y * stretchY;
  float right = left + picture.area.width / scale * stretchX;

  const Matrix& m = look.place;
  const Rect& area = picture.area;
  uint16_t u0 = eighths(area.x), u1 = eighths(area.right());
  uint32_t color = ink(look.tint, look.alpha);
  auto corner = [&](float x, float y, uint16_t u, uint16_t v) {
    return Vertex{m.a * x + m.c * y + m.tx, m.b * x + m.d * y + m.ty, u, v, color};
  };
  // Draws the rows from one to another out of one texture of the stack. They are counted through
  // the whole picture, and first is taken off to get the row within this texture.
  auto rows = [&](const std::shared_ptr<const Texture>& texture, float first, float from, float to) {
    const float upper = top + (from - area.y) / scale * stretchY,
                lower = top + (to - area.y) / scale * stretchY;
    const uint16_t v0 = eighths(from - first), v1 = eighths(to - first);
    quad(texture,
         {corner(left, upper, u0, v0), corner(right, upper, u1, v0), corner(left, lower, u0, v1),
          corner(right, lower, u1, v1)},
         picture.tone);
  };
  const std::shared_ptr<const Texture>* texture = &picture.texture;
  float first = 0, from = area.y;  // the row that the texture begins with, and the next to be drawn
  while ((*texture)->below()) {
    const float next = first + static_cast<float>((*texture)->height() - Texture::SHARED_ROWS);
    // Neighbours have some rows in common, and the cut goes through the middle of them, so that
    // smoothing finds the right pixels on both sides. If 100 rows shared 2 with the next texture,
    // that one would begin at 98 and the cut lie at 99, its own row 1.
    const float seam = next + Texture::SHARED_ROWS / 2;
    if (area.bottom() <= seam) break;
    // Textures that end above the area are passed over without drawing.
    if (from < seam) rows(*texture, first, std::exchange(from, seam), seam);
    first = next;
    texture = &(*texture)->below();
  }
  rows(*texture, first, from, area.bottom());
}

void Painter::fill(const Look& look, const Rect& area, Color color, float alpha) {
  fill(look, area, color, std::array{alpha, alpha, alpha, alpha});
}

void Painter::fill(const Look& look, const Rect& area, Color color,
                   const std::array<float, 4>& cornerAlphas) {
  Color mixed = mix(look.tint, color);
  auto corner = [&](float x, float y, float alpha) {
    Point place = look.place * Point{x, y};
    // The middle of the 4 by 4 white texture, where smoothing meets nothing but white. With it,
    // plain areas are drawn just as pictures are.
    return Vertex{place.x, place.y, eighths(2), eighths(2), ink(mixed, look.alpha * alpha)};
  };
  // Upper left, upper right, lower left, lower right: the order that cornerAlphas has and the
  // indices in upload() expect.
  quad(white_, {corner(area.x, area.y, cornerAlphas[0]), corner(area.right(), area.y, cornerAlphas[1]),
                corner(area.x, area.bottom(), cornerAlphas[2]),
                corner(area.right(), area.bottom(), cornerAlphas[3])});
}

void Painter::line(const Look& look, Point from, Point to, float thickness, Color color) {
  Point along = to - from;
  float length = along.length();
  // Without a length there is no direction, and the division below would be by 0.
  if (length == 0) return;
  // Lying along the x axis: a full middle, and half a pixel on either side that fades out.
  Look lying =
      look.moved({along.x / length, along.y / length, -along.y / length, along.x / length, from.x, from.y});
  float fade = 1 / pixelScale(), half = std::max(0.f, thickness / 2 - fade / 2);
  fill(lying, {0, -half - fade, length, fade}, color, {0, 0, 1, 1});
  if (half > 0) fill(lying, {0, -half, length, 2 * half}, color);
  fill(lying, {0, half, length, fade}, color, {1, 1, 0, 0});
}

void Painter::quad(const std::shared_ptr<const Texture>& texture, const std::array<Vertex, 4>& corners,
                   Tone tone) {
  // Only the last batch is looked at: joining an earlier one would paint this quad beneath what
  // came in between.
  if (batches_.empty() || batches_.back().texture != texture || batches_.back().tone != tone)
    startBatch(texture, tone);
  if (isGraded(corners)) batches_.back().graded = true;
  vertices_.insert(vertices_.end(), corners.begin(), corners.end());
}

void Painter::pushClip(const Rect& onScreen, const Rect& whole) {
  Cut cut = clip();
  // A clip can only narrow the one around it, and its fading stays in force unless this one brings
  // its own.
  cut.area = onScreen.common(cut.area);
  if (!(whole == onScreen)) cut.fading = fadingBetween(whole, onScreen);  // instead of one around it
  target_.clips.push_back(cut);
  // Closes the current batch, so that later quads can't join it with the old clip. The first of
  // them replaces this batch without a texture by a proper one.
  startBatch(nullptr);
}

void Painter::popClip() {
  // Needs its own pushClip() before it, on the same target.
  target_.clips.pop_back();
  startBatch(nullptr);
}

Painter::Cut Painter::clip() const {
  return target_.clips.empty() ? Cut{{0, 0, target_.logical.width, target_.logical.height}, {}}
                               : target_.clips.back();
}

void Painter::light(float light) {
  if (light == target_.light) return;
  target_.light = light;
  startBatch(nullptr);
}

void Painter::startBatch(std::shared_ptr<const Texture> texture, Tone tone) {
  size_t quads = vertices_.size() / 4;
  // Nothing was added since it began, so two changes in a row leave no trace. A batch without a
  // texture can therefore only be the last, and draw() returns before touching it.
  if (!batches_.empty() && batches_.back().firstQuad == quads) batches_.pop_back();  // it drew nothing
  batches_.push_back({std::move(texture), quads, clip(), target_.light, tone});
}

void Painter::beginPicture(Size logical) {
  // What has been gathered belongs to the outer target and must be drawn while that one is still
  // bound.
  flush();
  float scale = pixelScale();
  outerTargets_.push_back(std::move(target_));
  target_ = {.pixelWidth = std::max(1, static_cast<int>(std::ceil(logical.width * scale))),
             .pixelHeight = std::max(1, static_cast<int>(std::ceil(logical.height * scale))),
             .pixelScale = scale};
  // Measured again from the whole pixels, so that the scale stays exact: 10.3 units at scale 2
  // take 21 pixels, and the picture is 10.5 wide.
  target_.logical = {static_cast<float>(target_.pixelWidth) / scale,
                     static_cast<float>(target_.pixelHeight) / scale};
  target_.texture = std::make_shared<Texture>(target_.pixelWidth, target_.pixelHeight, nullptr, scale);
  glGenFramebuffers(1, &target_.frameBuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, target_.frameBuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target_.texture->id(), 0);
  glDisable(GL_SCISSOR_TEST);
  // Transparent, so only what is painted shows when the picture is used.
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
}

Picture Painter::endPicture() {
  // Has to come before the outer target returns, or the last quads would land there.
  flush();
  Picture picture(target_.texture);
  glDeleteFramebuffers(1, &target_.frameBuffer);
  target_ = std::move(outerTargets_.back());
  outerTargets_.pop_back();
  glBindFramebuffer(GL_FRAMEBUFFER, target_.frameBuffer);
  return picture;
}

void Painter::useClip(const Rect& clip) const {
  auto pixel = [&](float logical) { return static_cast<int>(std::lround(logical * target_.pixelScale)); };
  // The edges are rounded, not the width, so neighbours still meet: at scale 1.5, the clips from 1
  // to 3 and from 3 to 5 become 2 to 5 and 5 to 8.
  int left = pixel(clip.x), right = pixel(clip.right()), top = pixel(clip.y), bottom = pixel(clip.bottom());
  // The screen's rows count from below, a picture's from above.
  glScissor(left, target_.texture ? top : target_.pixelHeight - bottom, right - left, bottom - top);
}

void Painter::flush() {
  if (!vertices_.empty()) {
    upload();
    glViewport(0, 0, target_.pixelWidth, target_.pixelHeight);
    glEnable(GL_SCISSOR_TEST);
    glEnable(GL_BLEND);
    // The source is added as it is, because ink() has already multiplied the colors by their
    // alpha.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (size_t i = 0; i < batches_.size(); ++i)
      draw(batches_[i], i + 1 < batches_.size() ? batches_[i + 1].firstQuad : vertices_.size() / 4);
  }
  vertices_.clear();
  // The clips remain in the target, and the next quad opens a batch with the current one.
  batches_.clear();
}

void Painter::upload() {
  glBindVertexArray(vertexArray_);
  // The indices are the same for every frame, so they are written only when there are more quads
  // than ever before, and for twice as many: 100 quads prepare 200, or 1200 indices.
  if (size_t quads = vertices_.size() / 4; quads > indexedQuads_) {
    indexedQuads_ = quads * 2;
    std::vector<uint32_t> indices;
    indices.reserve(indexedQuads_ * 6);
    for (uint32_t i = 0; i < indexedQuads_ * 4; i += 4)
      indices.insert(indices.end(), {i, i + 1, i + 2, i + 1, i + 3, i + 2});
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(uint32_t)),
                 indices.data(), GL_STATIC_DRAW);
  }
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices_.size() * sizeof(Vertex)), vertices_.data(),
               GL_STREAM_DRAW);
}

void Painter::draw(const Batch& batch, size_t endQuad) const {
  // Also skips all that lies wholly outside its clip.
  if (endQuad == batch.firstQuad || batch.clip.area.empty()) return;
  // On the screen, logical 0 goes to +1, the upper edge. In a picture it goes to -1, the texture's
  // first row, so that its rows run from above.
  float upwards = target_.texture ? 1 : -1;
  const Fading& fading = batch.clip.fading;
  // The plain program is enough for quads of one color without tone, light or fading.
  const bool rich =
      batch.graded || batch.light != 0 || batch.tone != Tone::AsPainted || !(fading == Fading{});
  Coloring coloring = coloringOf(batch.tone);
  // Light set by light() comes on top of what the tone brings.
  coloring.light += batch.light;
  (rich ? rich_ : plain_)
      .use({2 / target_.logical.width, 2 * upwards / target_.logical.height, -1, -upwards}, coloring, fading);
  useClip(batch.clip.area);
  glBindTexture(GL_TEXTURE_2D, batch.texture->id());
  // Six indices of four bytes for each quad: a batch that begins with quad 10 starts at byte 240.
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>((endQuad - batch.firstQuad) * 6), GL_UNSIGNED_INT,
                 reinterpret_cast<void*>(batch.firstQuad * 6 * sizeof(uint32_t)));
}
