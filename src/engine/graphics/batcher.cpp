/*
 * Gathers quads and meshes and draws them in few GL calls without changing what lies over what.
 * Camera, clip and grey hold until they are set again and are copied into each command. A quad
 * joins an earlier command with the same state if nothing drawn in between lies under it;
 * otherwise it opens a new one. Flush puts each command's quads side by side, uploads them, runs
 * the commands in order and empties the lists. A GL context must be current from construction to
 * destruction.
 */
#include "engine/graphics/batcher.h"

#include <GLES2/gl2.h>

namespace {
// Four corners each make 65536 vertices, numbered 0 to 65535.
constexpr int quadsPerIndex = 16384;      // 16-bit indices reach no further
constexpr float areaWorthAQuad = 0.001f;  // of the screen: painting it takes as long as one more quad does

// turn holds a, b, c, d of an Affine, so turn.xy is where the x axis goes and turn.zw where the y
// axis goes; move holds tx and ty. Colour and tint are both premultiplied, and so is their
// product.
constexpr const char* vertexSource = R"(
attribute vec2 position;
attribute vec2 uv;
attribute vec4 color;
uniform vec4 turn;
uniform vec2 move;
uniform vec4 tint;
varying vec2 place;
varying vec4 shade;
void main() {
  gl_Position = vec4(turn.xy * position.x + turn.zw * position.y + move, 0.0, 1.0);
  place = uv;
  shade = color * tint;
})";

// main is left open here; each of the tails below closes it.
constexpr const char* fragmentHead = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
varying vec2 place;
varying vec4 shade;
uniform sampler2D picture;
uniform float greyOffset;
void main() {
  vec4 texel = texture2D(picture, place);
)";

// Run picks a program by the number of its Shader, so the order here must be that of the enum. The
// grey offset is scaled by alpha because colours are premultiplied; unscaled it would light up
// transparent texels. Sharp needs no code of its own, since only the filter set in Run differs.
constexpr const char* fragmentTails[] = {"gl_FragColor = texel * shade; }",
                                         R"(texel *= shade;
       float light = max(0.0, dot(texel.rgb, vec3(0.299, 0.587, 0.114)) + greyOffset * texel.a);
       gl_FragColor = vec4(vec3(light), texel.a); })",
                                         "gl_FragColor = shade * texel.a; }", "gl_FragColor = texel * shade; }",
                                         "gl_FragColor = shade; }"};

// The caller has to delete the shader that is returned. A failure throws with the driver's
// message, cut to fit the buffer.
unsigned Compile(unsigned kind, const std::string& source) {
  unsigned shader = glCreateShader(kind);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  int ok = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &ok);
  if (ok) return shader;
  char message[1000] = "";
  glGetShaderInfoLog(shader, sizeof message, nullptr, message);
  throw std::runtime_error(std::string("a shader does not compile: ") + message);
}

// OpenGL ES 2 cannot add a base to indices, so later quads are reached by moving the attributes'
// start. The buffer must be bound first, since each pointer call remembers the one bound at that
// moment. The numbers 0, 1 and 2 are those bound in the constructor.
void PointAttributes(unsigned buffer, size_t firstVertex) {
  glBindBuffer(GL_ARRAY_BUFFER, buffer);
  auto at = [&](size_t offset) { return reinterpret_cast<const void*>(firstVertex * sizeof(Vertex) + offset); };
  glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, position)));
  glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, uv)));
  glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
}

// Such a colour leaves the screen as it is under the blending in Flush. A glowing colour has alpha
// 0 too but is not clear, so all four bytes are looked at.
bool IsClear(const uint8_t (&color)[4]) { return !(color[0] | color[1] | color[2] | color[3]); }

void Enclose(Vec2 point, Vec2& low, Vec2& high) {
  low = {std::min(low.x, point.x), std::min(low.y, point.y)};
  high = {std::max(high.x, point.x), std::max(high.y, point.y)};
}

// Part of a sprite's picture, as shares of its whole size, cut down to what is drawn of it.
struct Piece {
  Rect local, uv;
};
// `part` is in sprite pixels and `target` is where it lands. With part 0 to 10, target 100 to 120
// and the drawn area starting at 5, the piece starts at 100 + 5 / 10 * 20 = 110.
std::optional<Piece> Cut(Rect whole, const Sprite& sprite, Rect part, Rect target) {
  float left = std::max(part.x, sprite.drawn.x), bottom = std::max(part.y, sprite.drawn.y);
  float right = std::min(part.x + part.width, sprite.drawn.x + sprite.drawn.width);
  float top = std::min(part.y + part.height, sprite.drawn.y + sprite.drawn.height);
  // Past this line part and drawn area both have a size above zero, so mapped never divides by
  // zero.
  if (right <= left || top <= bottom || part.width <= 0 || part.height <= 0) return std::nullopt;
  auto mapped = [&](float v, float from, float size, float to, float toSize) {
    return to + (v - from) / size * toSize;
  };
  Piece piece;
  piece.local.x = mapped(left, part.x, part.width, target.x, target.width);
  piece.local.y = mapped(bottom, part.y, part.height, target.y, target.height);
  piece.local.width = mapped(right, part.x, part.width, target.x, target.width) - piece.local.x;
  piece.local.height = mapped(top, part.y, part.height, target.y, target.height) - piece.local.y;
  const Rect& d = sprite.drawn;
  // Texture places are measured from the drawn area, since sprite.uv covers only that. A negative
  // uv height carries through and keeps the picture upright.
  piece.uv.x = mapped(left, d.x, d.width, sprite.uv.x, sprite.uv.width);
  piece.uv.y = mapped(bottom, d.y, d.height, sprite.uv.y, sprite.uv.height);
  piece.uv.width = mapped(right, d.x, d.width, sprite.uv.x, sprite.uv.width) - piece.uv.x;
  piece.uv.height = mapped(top, d.y, d.height, sprite.uv.y, sprite.uv.height) - piece.uv.y;
  return piece;
}

// The widths of the two borders in a stretched picture: they shrink together where there is no room for both.
std::pair<float, float> FittedBorders(float low, float high, float unit, float room) {
  // Borders of 10 and 30 at unit 1 in a room of 20 get the factor 0.5 and become 5 and 15. The
  // tiny lower bound avoids dividing by zero when both are 0.
  float factor = unit * std::min(1.f, room / std::max(1e-6f, (low + high) * unit));
  return {low * factor, high * factor};
}
}  // namespace

// Premultiplies and rounds: red 1 at alpha 0.5 gives 128 for both. Glow writes alpha 0, so that
// blending adds the colour and takes nothing from what is behind.
void PutColor(Color color, bool glow, uint8_t (&out)[4]) {
  float a = std::clamp(color.a, 0.f, 1.f);
  auto byte = [](float v) { return uint8_t(std::clamp(v, 0.f, 1.f) * 255 + 0.5f); };
  out[0] = byte(color.r * a), out[1] = byte(color.g * a), out[2] = byte(color.b * a), out[3] = glow ? 0 : byte(a);
}

Mesh::Mesh(std::vector<Vertex> corners_) : corners(std::move(corners_)), quads(corners.size() / 4) {
  // The box starts at a corner, not at zero, or it would always reach to the origin.
  if (quads) low = high = corners[0].position;
  for (const Vertex& corner : corners) Enclose(corner.position, low, high);
}

Mesh::~Mesh() {
  if (buffer) glDeleteBuffers(1, &buffer);
}

// Uploads at the first call and empties corners. From then on only the GL buffer holds them, which
// is why the count is kept in quads.
unsigned Mesh::Buffer() const {
  if (buffer) return buffer;
  glGenBuffers(1, &buffer);
  glBindBuffer(GL_ARRAY_BUFFER, buffer);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners.size() * sizeof(Vertex)), corners.data(), GL_STATIC_DRAW);
  corners = {};
  return buffer;
}

struct Batcher::Program {
  unsigned id = 0;
  // A program that does not use a uniform has -1 here, which GL ignores when it is set.
  int turn = 0, move = 0, tint = 0, greyOffset = 0;
};

// The cells of the screen that a command has drawn on. What touches none of them may be drawn before it.
class Batcher::Coverage {
 public:
  void Add(const View& v) {
    for (int y = v.bottom; y <= v.top; ++y)
      for (int word = v.firstWord; word <= v.lastWord; ++word) rows[y][word] |= v.columns[word];
  }
  // Cells are coarse, so neighbours that share one count as touching without overlapping. That can
  // cost a join but never the right order.
  bool Touches(const View& v) const {
    for (int y = v.bottom; y <= v.top; ++y)
      for (int word = v.firstWord; word <= v.lastWord; ++word)
        if (rows[y][word] & v.columns[word]) return true;
    return false;
  }

 private:
  uint64_t rows[View::height][View::words] = {};
};

// For quads, firstQuad is set by SortQuads and tint stays white, as their colour is in the
// vertices. With a mesh, the quads come from its own buffer, starting at 0.
struct Batcher::Command {
  Affine toScreen;
  unsigned texture = 0, mesh = 0;
  size_t firstQuad = 0, quads = 0;
  Shader shader = Shader::Colour;
  float greyOffset = 0;
  uint8_t tint[4] = {255, 255, 255, 255};
  std::optional<Rect> clip;
  Coverage covered;
};

// The box around the four corners in screen coordinates, -1 to 1, as rows and a mask of columns. A
// turned quad takes up its whole box, which errs towards touching. When isSeen is false the rest
// is not filled in.
Batcher::View Batcher::View::Of(const Affine& toScreen, const Vec2 (&corners)[4]) {
  Vec2 low = toScreen.Apply(corners[0]), high = low;
  for (int i = 1; i < 4; ++i) Enclose(toScreen.Apply(corners[i]), low, high);
  // Clamped, so that a box reaching off the screen ends in the outermost cell.
  auto cell = [](float place, int count) {
    return int(std::clamp((place + 1) / 2 * float(count), 0.f, float(count - 1)));
  };
  View v;
  v.isSeen = low.x < 1 && low.y < 1 && high.x > -1 && high.y > -1;
  if (!v.isSeen) return v;
  v.bottom = cell(low.y, height), v.top = cell(high.y, height);
  int left = cell(low.x, words * 64), right = cell(high.x, words * 64);
  v.firstWord = left / 64, v.lastWord = right / 64;
  // Bits 3 to 5 give 56. Columns 60 to 70 become bits 60 to 63 of the first word and, asked for as
  // -4 to 6, bits 0 to 6 of the second. Limiting both ends also keeps the shifts below 64.
  auto ones = [](int from, int to) {  // bits from … to of a word
    from = std::max(from, 0), to = std::min(to, 63);
    return from > to ? 0 : ~uint64_t(0) >> (63 - to) & ~uint64_t(0) << from;
  };
  for (int word = v.firstWord; word <= v.lastWord; ++word) v.columns[word] = ones(left - word * 64, right - word * 64);
  return v;
}

Batcher::Batcher() : programs(new Program[std::size(fragmentTails)]) {
  unsigned vertexShader = Compile(GL_VERTEX_SHADER, vertexSource);
  for (size_t i = 0; i < std::size(fragmentTails); ++i) {
    Program& p = programs[i];
    p.id = glCreateProgram();
    unsigned fragmentShader = Compile(GL_FRAGMENT_SHADER, std::string(fragmentHead) + fragmentTails[i]);
    glAttachShader(p.id, vertexShader);
    glAttachShader(p.id, fragmentShader);
    // Names are tied to numbers before linking, for afterwards it would have no effect.
    glBindAttribLocation(p.id, 0, "position");
    glBindAttribLocation(p.id, 1, "uv");
    glBindAttribLocation(p.id, 2, "color");
    glLinkProgram(p.id);
    // The program still holds the shader, so GL frees it only together with the program.
    glDeleteShader(fragmentShader);
    p.turn = glGetUniformLocation(p.id, "turn");
    p.move = glGetUniformLocation(p.id, "move");
    p.tint = glGetUniformLocation(p.id, "tint");
    p.greyOffset = glGetUniformLocation(p.id, "greyOffset");
  }
  glDeleteShader(vertexShader);

  std::vector<uint16_t> indices;
  // Two triangles share the diagonal from corner 0 to 2, so corners must be given going round. The
  // second quad gets 4, 5, 6, 4, 6, 7.
  for (int i = 0; i < quadsPerIndex; ++i)
    for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(uint16_t(i * 4 + corner));
  glGenBuffers(1, &indexBuffer);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
  glGenBuffers(1, &streamBuffer);

  // Lets plain fills take the same way as pictures; Chosen knows this texture by its address.
  Pixels dot(1, 1);
  dot.At(0, 0) = 0xffffffff;
  white = std::make_unique<Texture>(dot);
}

Batcher::~Batcher() {
  for (size_t i = 0; i < std::size(fragmentTails); ++i) glDeleteProgram(programs[i].id);
  glDeleteBuffers(1, &indexBuffer);
  glDeleteBuffers(1, &streamBuffer);
}

// Quads are stored as they were before the camera, so a new camera leaves earlier ones alone but
// keeps later ones from joining them.
void Batcher::SetCamera(const Affine& toScreen) { camera = toScreen; }
void Batcher::SetWorldGrey(bool grey, float offset) { worldGrey = grey, greyOffset = offset; }
void Batcher::SetClip(std::optional<Rect> pixels) { clip = pixels; }

// Grey overrides everything except masks. Plain skips the texture, which changes nothing for a
// white one; grey is kept because it must still turn the colour into light.
Shader Batcher::Chosen(const Texture& texture, Shader wanted) const {
  if (worldGrey && wanted != Shader::Mask) return Shader::Grey;
  return &texture == white.get() && wanted != Shader::Grey ? Shader::Plain : wanted;
}

// A command drawn with this texture before takes what follows, if nothing drawn since lies under it. The earliest such
// is taken, which leaves what follows it the most to join.
size_t Batcher::Use(const Texture& texture, Shader shader, const View& view) {
  constexpr size_t lookBack = 32;
  // Outside grey the offset counts as 0, so a leftover value does not keep commands apart.
  float offset = worldGrey ? greyOffset : 0;
  size_t oldest = commands.size() - std::min(commands.size(), lookBack);
  std::optional<size_t> earliest;
  for (size_t i = commands.size(); i-- > oldest;) {
    const Command& c = commands[i];
    // All that Run sets per command must be equal here. Anything added to Command that changes the
    // drawing has to be compared too.
    if (c.texture == texture.Id() && c.shader == shader && !c.mesh && c.clip == clip && c.toScreen == camera &&
        c.greyOffset == offset)
      earliest = i;
    // Asked after the match, because a command may be joined even where it lies under the new
    // quad: its quads keep their order. Going further back would put the quad beneath this one.
    if (c.covered.Touches(view)) break;
  }
  if (earliest) {
    // Later quads must see the grown area, or they could slip under this one.
    commands[*earliest].covered.Add(view);
    return *earliest;
  }
  Command& c = commands.emplace_back();
  c.toScreen = camera;
  c.texture = texture.Id();
  c.shader = shader;
  c.greyOffset = offset;
  c.clip = clip;
  c.covered.Add(view);
  return commands.size() - 1;
}

void Batcher::Quad(const Affine& at, Rect local, const Texture& texture, Rect uv, Color color, Shader shader,
                   bool glow) {
  uint8_t bytes[4];
  PutColor(color, glow, bytes);
  if (IsClear(bytes)) return;
  // The rectangle's sides are carried over as vectors, so turning and mirroring need only one full
  // transform.
  Vec2 origin = at.Apply({local.x, local.y}), right = at.ApplyVector({local.width, 0}),
       up = at.ApplyVector({0, local.height});
  Vertex v[4];
  v[0].position = origin, v[0].uv = {uv.x, uv.y};
  v[1].position = origin + right, v[1].uv = {uv.x + uv.width, uv.y};
  v[2].position = origin + right + up, v[2].uv = {uv.x + uv.width, uv.y + uv.height};
  v[3].position = origin + up, v[3].uv = {uv.x, uv.y + uv.height};
  for (Vertex& corner : v) std::memcpy(corner.color, bytes, 4);
  Quad(v, texture, shader);
}

void Batcher::Quad(const Vertex (&corners)[4], const Texture& texture, Shader shader) {
  View view = View::Of(camera, {corners[0].position, corners[1].position, corners[2].position, corners[3].position});
  // Dropped before Use, so that quads off the screen open no commands and load no textures.
  if (!view.isSeen) return;
  size_t command = Use(texture, Chosen(texture, shader), view);
  ++commands[command].quads;
  // One owner for every four vertices; SortQuads relies on this.
  owners.push_back(uint32_t(command));
  vertices.insert(vertices.end(), corners, corners + 4);
}

void Batcher::Fill(const Affine& at, Rect local, Color color) { Quad(at, local, *white, {0, 0, 1, 1}, color); }

void Batcher::Draw(const Affine& at, Rect whole, const Sprite& sprite, Color color, Shader shader, bool glow) {
  if (!sprite.texture || sprite.size.x <= 0 || sprite.size.y <= 0) return;
  float sx = whole.width / sprite.size.x, sy = whole.height / sprite.size.y;
  const Rect& d = sprite.drawn;
  Rect local{whole.x + d.x * sx, whole.y + d.y * sy, d.width * sx, d.height * sy};
  // place takes the unit square to the drawn part of the sprite, seen takes it on to the screen.
  Affine place = at * Affine{local.width, 0, 0, local.height, local.x, local.y}, seen = camera * place;
  // The determinant is the area on a screen that measures 2 by 2, so a quarter of it is the share
  // of the screen.
  float screens = std::abs(seen.a * seen.d - seen.b * seen.c) / 4;
  // Shrinking the outline by hollow shrinks its area by the square.
  float filled = sprite.outline.Area(), hole = filled * sprite.outline.hollow * sprite.outline.hollow;
  // A ring takes 8 quads instead of 3, so the hole must save more than 5 are worth. Likewise 3
  // instead of 1 must save 2: with 0.9 filled, a full screen saves 0.1 and is cut, while a
  // hundredth of one saves 0.001 and stays a single quad.
  bool isHollow = hole * screens > 5 * areaWorthAQuad;
  if (!isHollow && (1 - filled) * screens < 2 * areaWorthAQuad)
    return Quad(at, local, *sprite.texture, sprite.uv, color, shader, glow);

  Vertex vertex;
  PutColor(color, glow, vertex.color);
  if (IsClear(vertex.color)) return;
  // The same shares give both place and texel, so the picture looks alike however it is cut up.
  auto quad = [&](std::array<Vec2, 4> shares) {
    Vertex corners[4];
    for (size_t i = 0; i < 4; ++i) {
      vertex.position = place.Apply(shares[i]);
      vertex.uv = {sprite.uv.x + shares[i].x * sprite.uv.width, sprite.uv.y + shares[i].y * sprite.uv.height};
      corners[i] = vertex;
    }
    Quad(corners, *sprite.texture, shader);
  };
  auto outer = sprite.outline.Corners(), inner = sprite.outline.Corners(sprite.outline.hollow);
  // The ring closes because corner 8 wraps to 0. Without a hole the octagon falls into three
  // strips, with the corners 0 1 6 7, 1 2 5 6 and 2 3 4 5.
  if (isHollow)
    for (size_t i = 0; i < 8; ++i) quad({outer[i], outer[(i + 1) % 8], inner[(i + 1) % 8], inner[i]});
  else
    for (size_t i = 0; i < 3; ++i) quad({outer[i], outer[i + 1], outer[6 - i], outer[7 - i]});
}

void Batcher::DrawSliced(const Affine& at, Rect whole, const Sprite& sprite, float unit, Color color, Shader shader) {
  if (!sprite.border.Any()) return Draw(at, whole, sprite, color, shader);
  if (!sprite.texture || whole.width <= 0 || whole.height <= 0) return;
  const Border& b = sprite.border;
  auto [left, right] = FittedBorders(b.left, b.right, unit, whole.width);
  auto [bottom, top] = FittedBorders(b.bottom, b.top, unit, whole.height);
  // Borders keep the scale `unit` and the middle takes the rest. A sprite 30 wide with borders of
  // 10, drawn 100 wide at unit 1, is cut at 0, 10, 20, 30 and laid at 0, 10, 90, 100.
  float fromX[] = {0, b.left, sprite.size.x - b.right, sprite.size.x};
  float fromY[] = {0, b.bottom, sprite.size.y - b.top, sprite.size.y};
  float toX[] = {whole.x, whole.x + left, whole.x + whole.width - right, whole.x + whole.width};
  float toY[] = {whole.y, whole.y + bottom, whole.y + whole.height - top, whole.y + whole.height};
  for (int y = 0; y < 3; ++y)
    for (int x = 0; x < 3; ++x) {
      Rect part{fromX[x], fromY[y], fromX[x + 1] - fromX[x], fromY[y + 1] - fromY[y]};
      Rect target{toX[x], toY[y], toX[x + 1] - toX[x], toY[y + 1] - toY[y]};
      // A border of zero width makes an empty part, which Cut turns away.
      if (auto piece = Cut(whole, sprite, part, target))
        Quad(at, piece->local, *sprite.texture, piece->uv, color, shader);
    }
}

void Batcher::DrawTiled(const Affine& at, Rect whole, const Sprite& sprite, float unit, Color color, Shader shader) {
  float stepX = sprite.size.x * unit, stepY = sprite.size.y * unit;
  if (!sprite.texture || stepX <= 0 || stepY <= 0) return;
  for (float y = 0; y < whole.height; y += stepY)
    for (float x = 0; x < whole.width; x += stepX) {
      // The last tile of a row or column is cut off, not squeezed: steps of 40 in a width of 100
      // leave 20 for the third.
      float width = std::min(stepX, whole.width - x), height = std::min(stepY, whole.height - y);
      if (auto piece =
              Cut(whole, sprite, {0, 0, width / unit, height / unit}, {whole.x + x, whole.y + y, width, height}))
        Quad(at, piece->local, *sprite.texture, piece->uv, color, shader);
    }
}

void Batcher::Draw(const Affine& at, const Mesh& mesh, const Texture& texture, Color color, Shader shader) {
  View view = View::Of(camera * at, {mesh.low, {mesh.high.x, mesh.low.y}, mesh.high, {mesh.low.x, mesh.high.y}});
  if (mesh.quads == 0 || !view.isSeen) return;
  // A mesh has its own buffer and transform, so it opens a command that later quads cannot join.
  // It still marks its cells, which keeps quads above it from being moved beneath.
  Command& c = commands.emplace_back();
  c.toScreen = camera * at;
  c.texture = texture.Id();
  c.shader = Chosen(texture, shader);
  c.greyOffset = worldGrey ? greyOffset : 0;
  c.clip = clip;
  // The first draw that is seen does the upload.
  c.mesh = mesh.Buffer();
  c.quads = mesh.quads;
  c.covered.Add(view);
  PutColor(color, false, c.tint);
}

namespace {
void SmoothBoundTexture(bool smooth) {
  for (unsigned filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
    glTexParameteri(GL_TEXTURE_2D, filter, smooth ? GL_LINEAR : GL_NEAREST);
}
}  // namespace

void Batcher::Run(const Command& c) {
  const Program& p = programs[int(c.shader)];
  glUseProgram(p.id);
  glUniform4f(p.turn, c.toScreen.a, c.toScreen.b, c.toScreen.c, c.toScreen.d);
  glUniform2f(p.move, c.toScreen.tx, c.toScreen.ty);
  glUniform4f(p.tint, float(c.tint[0]) / 255, float(c.tint[1]) / 255, float(c.tint[2]) / 255, float(c.tint[3]) / 255);
  if (c.shader == Shader::Grey) glUniform1f(p.greyOffset, c.greyOffset);
  if (c.clip) {
    glEnable(GL_SCISSOR_TEST);
    // GL refuses negative sizes, so they become 0, which hides everything.
    glScissor(int(std::floor(c.clip->x)), int(std::floor(c.clip->y)), std::max(0, int(std::ceil(c.clip->width))),
              std::max(0, int(std::ceil(c.clip->height))));
  } else {
    glDisable(GL_SCISSOR_TEST);
  }
  glBindTexture(GL_TEXTURE_2D, c.texture);
  // The filter belongs to the texture and not to the program. It needs the texture bound, and it
  // is set back below so that other commands with the same texture stay smooth.
  if (c.shader == Shader::Sharp) SmoothBoundTexture(false);
  // 20000 quads take two calls, of 16384 and 3616. The indices start at 0 again each time, as
  // PointAttributes moves the vertices instead.
  for (size_t done = 0; done < c.quads; done += quadsPerIndex) {
    size_t count = std::min(c.quads - done, size_t(quadsPerIndex));
    PointAttributes(c.mesh ? c.mesh : streamBuffer, (c.firstQuad + done) * 4);
    glDrawElements(GL_TRIANGLES, int(count * 6), GL_UNSIGNED_SHORT, nullptr);
    ++drawCalls;
  }
  if (c.shader == Shader::Sharp) SmoothBoundTexture(true);
}

// Quads come in the order of drawing; each command wants its own side by side.
void Batcher::SortQuads() {
  size_t next = 0;
  std::vector<size_t> places;
  for (Command& c : commands) {
    // Meshes get an entry too, since owners count all commands, but they take no room among the
    // sorted quads.
    places.push_back(next);
    if (c.mesh) continue;
    c.firstQuad = next;
    next += c.quads;
  }
  sorted.resize(vertices.size());
  // Owners 0, 1, 0 put the quads in the order first, third, second. Each command's place moves on
  // by one per quad, so quads within a command stay in the order they were drawn, which
  // overlapping ones need.
  for (size_t i = 0; i < owners.size(); ++i) std::copy_n(&vertices[i * 4], 4, &sorted[places[owners[i]]++ * 4]);
}

void Batcher::Flush() {
  drawCalls = 0;
  // Must come before the upload and Run, which use sorted and firstQuad.
  SortQuads();
  glBindBuffer(GL_ARRAY_BUFFER, streamBuffer);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(sorted.size() * sizeof(Vertex)), sorted.data(), GL_STREAM_DRAW);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
  for (int i = 0; i < 3; ++i) glEnableVertexAttribArray(unsigned(i));
  glEnable(GL_BLEND);
  // For premultiplied colours: the source is added whole and the background keeps 1 - alpha.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  for (const Command& c : commands) Run(c);
  // Otherwise the last clip would also limit whatever is drawn or cleared next.
  glDisable(GL_SCISSOR_TEST);
  Clear();
}

// The three lists refer to each other by position and must be emptied together. Camera, clip and
// grey stay set.
void Batcher::Clear() {
  vertices.clear();
  owners.clear();
  commands.clear();
}
