/*
 * Lets librsvg parse the text and cairo draw it straight into the memory of the picture that is
 * returned, fitted into width by height. Every failure leaves as an exception, and the smart
 * pointers free the C objects on that way too.
 */
#include "engine/bake/svg_painter.h"

#include <librsvg/rsvg.h>

namespace {
template <class T, void (*free)(T*)>
struct Freed {
  void operator()(T* it) const { free(it); }
};
void FreeHandle(RsvgHandle* handle) { g_object_unref(handle); }

void Check(bool ok, GError* error) {
  if (ok) return;
  // Copied before the error that owns the message is freed.
  std::string text = error ? error->message : "it cannot be drawn";
  g_clear_error(&error);
  throw std::runtime_error(text);
}
}  // namespace

Pixels PaintSvg(const std::string& svg, const std::string& id, int width, int height) {
  Pixels picture(width, height);
  GError* error = nullptr;
  std::unique_ptr<RsvgHandle, Freed<RsvgHandle, FreeHandle>> handle(
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error));
  Check(bool(handle), error);

  // Does not own the pixels; each takes four bytes, hence rows of width * 4.
  std::unique_ptr<cairo_surface_t, Freed<cairo_surface_t, cairo_surface_destroy>> surface(
      cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(picture.data.data()), CAIRO_FORMAT_ARGB32,
                                          width, height, width * 4));
  std::unique_ptr<cairo_t, Freed<cairo_t, cairo_destroy>> context(cairo_create(surface.get()));
  RsvgRectangle whole{0, 0, double(width), double(height)};
  bool ok = id.empty() ? rsvg_handle_render_document(handle.get(), context.get(), &whole, &error)
                       : rsvg_handle_render_layer(handle.get(), context.get(), ("#" + id).c_str(), &whole, &error);
  Check(ok, error);
  // The pixels may be touched directly only after cairo has finished with them.
  cairo_surface_flush(surface.get());
  // Swaps red and blue and keeps alpha and green: 0xff102030 becomes 0xff302010.
  for (uint32_t& p : picture.data) p = (p & 0xff00ff00) | (p >> 16 & 0xff) | (p & 0xff) << 16;  // blue first, in cairo
  return picture;
}
