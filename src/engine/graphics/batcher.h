// Draws textured quads and meshes so that what is given later lies above, in as few calls as their textures allow:
// what doesn't touch each other is drawn texture by texture.
// Nothing reaches the screen before Flush. Colours are given as they are meant; an additive colour glows.
#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "engine/graphics/sprite.h"

enum class Shader : uint8_t {
  Colour,  // the picture times the colour
  Grey,    // the same without its saturation
  Mask,    // the picture's shape, filled with the colour
  Sharp,   // as Colour, for pictures that lie texel on pixel: there is nothing to smooth, which is quicker
  Plain,   // the colour alone, which is quickest; chosen by itself for what is drawn with White
};

struct Vertex {
  Vec2 position, uv;
  uint8_t color[4];  // multiplied by alpha
};

// Many quads that never change, kept on the graphics card from the first time that they are drawn.
class Mesh {
 public:
  explicit Mesh(std::vector<Vertex> corners);  // four a quad: lower left, lower right, upper right, upper left
  ~Mesh();
  Mesh(const Mesh&) = delete;
  Mesh& operator=(const Mesh&) = delete;

 private:
  friend class Batcher;
  unsigned Buffer() const;
  mutable std::vector<Vertex> corners;
  mutable unsigned buffer = 0;
  size_t quads;
  Vec2 low, high;  // of all corners
};

class Batcher {
 public:
  Batcher();
  ~Batcher();

  // From the units of what follows to the screen's (-1 to 1).
  void SetCamera(const Affine& toScreen);
  // Everything that follows is drawn without colour; the offset darkens (-1: black).
  void SetWorldGrey(bool grey, float offset = 0);
  // Keeps what follows inside a rectangle of window pixels, counted from the lower left corner.
  void SetClip(std::optional<Rect> pixels);

  // A sprite stretched over `whole`, its uncut size.
  void Draw(const Affine& at, Rect whole, const Sprite& sprite, Color color = {}, Shader shader = Shader::Colour,
            bool glow = false);
  // The same with a border that keeps its size; `unit` is the size of a sprite pixel.
  void DrawSliced(const Affine& at, Rect whole, const Sprite& sprite, float unit, Color color = {},
                  Shader shader = Shader::Colour);
  // The same, repeated at its own size from the lower left corner, the last ones cut off.
  void DrawTiled(const Affine& at, Rect whole, const Sprite& sprite, float unit, Color color = {},
                 Shader shader = Shader::Colour);
  // The lowest level: one quad, text uses it for its letters.
  void Quad(const Affine& at, Rect local, const Texture& texture, Rect uv, Color color = {},
            Shader shader = Shader::Colour, bool glow = false);
  // Free corners, in the order of a mesh: for strips and fans.
  void Quad(const Vertex (&corners)[4], const Texture& texture, Shader shader = Shader::Colour);
  void Fill(const Affine& at, Rect local, Color color);
  void Draw(const Affine& at, const Mesh& mesh, const Texture& texture, Color color = {},
            Shader shader = Shader::Colour);

  void Flush();
  void Clear();  // forgets what was given since the last Flush

  const Texture& White() const { return *white; }  // a single dot, for plain shapes

  // Of the last Flush, for benchmarks.
  int DrawCalls() const { return drawCalls; }

 private:
  struct Program;
  struct Command;
  class Coverage;
  // The part of the screen that a quad lies on, in a grid of 256 by 144 cells.
  struct View {
    static constexpr int height = 144, words = 4;
    bool isSeen = false;
    int bottom = 0, top = 0, firstWord = 0, lastWord = 0;
    uint64_t columns[words] = {};
    static View Of(const Affine& toScreen, const Vec2 (&corners)[4]);
  };

  Shader Chosen(const Texture& texture, Shader wanted) const;
  size_t Use(const Texture& texture, Shader shader, const View& view);
  void SortQuads();
  void Run(const Command& command);

  std::vector<Vertex> vertices, sorted;
  std::vector<uint32_t> owners;  // of each quad its command
  std::vector<Command> commands;
  std::unique_ptr<Program[]> programs;
  std::unique_ptr<Texture> white;
  unsigned streamBuffer = 0, indexBuffer = 0;
  int drawCalls = 0;

  Affine camera;
  bool worldGrey = false;
  float greyOffset = 0;
  std::optional<Rect> clip;
};

// A colour as vertices hold it.
void PutColor(Color color, bool glow, uint8_t (&out)[4]);
