/*
 * Builds the two programs that colour quads and hands them their settings. Both share one vertex
 * stage and differ in how they colour a pixel. The constructor compiles, links and then looks up
 * the uniforms, which use() fills before quads are drawn. This needs a current GL context, the
 * destructor included.
 */
#include "engine/render/Shader.h"

#include <GLES3/gl3.h>

#include <stdexcept>
#include <string>

namespace {

// Texture places are divided by the size of the bound texture: 80 eighths in one 40 pixels wide
// give 80 / (8 × 40) = 0.25. A flat colour comes from one corner, so the plain program suits only
// quads whose corners agree.
constexpr auto VERTICES = R"(#version 300 es
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 textureEighths;
layout(location = 2) in vec4 color;
uniform vec4 stage;
uniform mediump sampler2D picture;
out vec2 texturePlace;
out vec2 stagePlace;
flat out vec4 ink;
out vec4 gradedInk;
void main() {
  gl_Position = vec4(place * stage.xy + stage.zw, 0.0, 1.0);
  texturePlace = textureEighths / (8.0 * vec2(textureSize(picture, 0)));
  stagePlace = place;
  ink = color;
  gradedInk = color;
})";

// Almost everything is drawn by this one. Where no card but the processor draws, a colour that need not be
// graded saves a good part of the work.
constexpr auto PLAIN = R"(#version 300 es
precision mediump float;
in highp vec2 texturePlace;
flat in vec4 ink;
uniform mediump sampler2D picture;
out vec4 pixel;
void main() { pixel = texture(picture, texturePlace) * ink; })";

// Light is scaled by alpha because colours are multiplied by it already. The upper bound lets a
// colour that was brighter than its alpha stay so. Beyond the whole area each side takes its
// share: 5 units at a loss of 0.1 leave half, and near a corner two shares multiply.
constexpr auto RICH = R"(#version 300 es
precision mediump float;
in highp vec2 texturePlace;
in highp vec2 stagePlace;
in vec4 gradedInk;
uniform mediump sampler2D picture;
uniform vec3 coloring;
uniform highp vec4 whole;
uniform highp vec4 loss;
out vec4 pixel;
void main() {
  pixel = texture(picture, texturePlace) * gradedInk;
  vec3 grey = vec3(dot(pixel.rgb, vec3(0.33, 0.54, 0.13)));
  vec3 colored = mix(pixel.rgb, grey, coloring.z) * coloring.x + coloring.y * pixel.a;
  pixel.rgb = clamp(colored, vec3(0.0), max(pixel.rgb, vec3(pixel.a)));
  highp vec4 beyond = max(vec4(whole.xy - stagePlace, stagePlace - whole.zw), 0.0);
  vec4 left = max(1.0 - beyond * loss, 0.0);
  pixel *= left.x * left.y * left.z * left.w;
})";

GLuint compile(GLenum kind, const char* source) {
  GLuint shader = glCreateShader(kind);
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  GLint good = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
  if (good) return shader;
  char log[1000] = "";
  glGetShaderInfoLog(shader, sizeof log, nullptr, log);
  throw std::runtime_error(std::string("a shader does not compile: ") + log);
}

}  // namespace

Shader::Shader(Kind kind) : program_(glCreateProgram()) {
  for (GLuint part :
       {compile(GL_VERTEX_SHADER, VERTICES), compile(GL_FRAGMENT_SHADER, kind == Plain ? PLAIN : RICH)}) {
    glAttachShader(program_, part);
    glDeleteShader(part);  // with the program
  }
  glLinkProgram(program_);
  // Only a linked program knows where its uniforms are.
  stage_ = glGetUniformLocation(program_, "stage");
  coloring_ =
      glGetUniformLocation(program_, "coloring");  // the plain one has none of these, and ignores them
  whole_ = glGetUniformLocation(program_, "whole");
  loss_ = glGetUniformLocation(program_, "loss");
}

Shader::~Shader() { glDeleteProgram(program_); }

void Shader::use(const std::array<float, 4>& stage, const Coloring& coloring, const Fading& fading) const {
  glUseProgram(program_);
  // Uniforms go to the program in use, so it must be chosen first.
  glUniform4fv(stage_, 1, stage.data());
  glUniform3f(coloring_, coloring.gain, coloring.light, coloring.grey);
  glUniform4fv(whole_, 1, fading.whole.data());
  glUniform4fv(loss_, 1, fading.loss.data());
}
