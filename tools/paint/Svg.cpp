/*
 * Paints SVG text into a Bitmap with librsvg and cairo. paintSvg() lets cairo draw straight into
 * the Bitmap's pixels, around() places the document so that its bleed falls outside them, and
 * check() turns the library's errors into exceptions.
 */
#include "tools/paint/Svg.h"

#include <cairo.h>
#include <librsvg/rsvg.h>

#include <memory>
#include <stdexcept>

namespace {

// Makes a C function that frees something the deleter of a unique_ptr, so that it also runs when
// check() throws.
template <auto release>
struct Release {
  template <class T>
  void operator()(T* thing) const {
    release(thing);
  }
};

void check(GError* error) {
  if (!error) return;
  // The text belongs to the error, so it is copied before the error is freed.
  std::string reason = error->message;
  g_error_free(error);
  throw std::runtime_error(reason);
}

// Where the whole document lies around a picture as wide and high as what is left of it.
RsvgRectangle around(RsvgHandle* drawing, double width, double height) {
  gboolean has;
  RsvgLength length;
  RsvgRectangle view{};
  rsvg_handle_get_intrinsic_dimensions(drawing, &has, &length, &has, &length, &has, &view);
  if (view.x >= 0) return {0, 0, width, height};
  // A viewBox from -10 that is 120 wide keeps 100 of its own units. Painted 200 wide, the bleed is
  // 10 * 200 / 100 = 20, and the document lies at -20 with a width of 240. The left edge alone
  // sets the bleed for all four sides.
  const double bleed = -view.x * width / (view.width + 2 * view.x);
  return {-bleed, -bleed, width + 2 * bleed, height + 2 * bleed};
}

}  // namespace

Bitmap paintSvg(const std::string& svg, int width, int height) {
  GError* error = nullptr;
  std::unique_ptr<RsvgHandle, Release<g_object_unref>> drawing(
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error));
  check(error);

  Bitmap picture(width, height);
  // The surface borrows the pixels, with rows of width * 4 bytes and no gaps, so the Bitmap must
  // outlive the drawing.
  std::unique_ptr<cairo_surface_t, Release<cairo_surface_destroy>> surface(
      cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(picture.pixels.data()),
                                          CAIRO_FORMAT_ARGB32, width, height, width * 4));
  std::unique_ptr<cairo_t, Release<cairo_destroy>> brush(cairo_create(surface.get()));
  const RsvgRectangle whole = around(drawing.get(), width, height);
  rsvg_handle_render_document(drawing.get(), brush.get(), &whole, &error);
  check(error);
  // Cairo may hold back drawing until it is flushed, and the pixels are read without it from here
  // on.
  cairo_surface_flush(surface.get());
  return picture;
}
