/*
 * Compiles a shader once for each set of features that draws ask for, and keeps the results in the
 * shader itself. `use` finds or builds the variant: the source is put together from defines,
 * declarations and two files, linked, and searched for its uniforms. The `set` methods and
 * `setProperties` then write to those locations, and expect this program to be the current one. If
 * anything fails on the way, a plain placeholder is linked in its place.
 */
#include "engine/render/gpu/Program.h"

#include "engine/assets/Resources.h"
#include "engine/display/OpenGl.h"

namespace engine {

namespace {

// Ordered as the bits of `ProgramFeature`: the name at index i is defined when bit i is set.
constexpr const char* featureNames[] = {"TEXTURED",     "CLIPPED",   "FOGGED",     "SHADOWED",
                                        "LIGHT_MAPPED", "POINT_LIT", "MANY_POINTS"};

// Ordered as `Uniform`, whose values serve as indices here and in `locations`. The assertion
// compares only the counts, so the order has to be kept by hand.
constexpr const char* uniformNames[] = {
    "uToWorld",       "uWorldToClip", "uEye",          "uTime",        "uUvTransform", "uClipRect",
    "uClipSharpness", "uFogColor",    "uFogShape",     "uAmbient",     "uSunColor",    "uToSun",
    "uWorldToShadow", "uShadowShape", "uLightMapArea", "uPointPlaces", "uPointColors"};
static_assert(std::size(uniformNames) == static_cast<int>(Uniform::count));

constexpr const char* placeholderSource = R"(
#ifdef VERTEX
layout(location = 0) in vec4 aPosition;
uniform mat4 uToWorld, uWorldToClip;
void main() { gl_Position = uWorldToClip * uToWorld * aPosition; }
#else
out lowp vec4 oColor;
void main() { oColor = vec4(1.0, 0.0, 1.0, 1.0); }
#endif
)";

/// Switches, features and properties are declared ahead of the files; a property `_X` also defines `HAS_X`.
Result<std::string> assembleSource(const Shader& shader, unsigned features) {
    if (shader.source.empty()) return std::string(placeholderSource);
    std::string text = "precision highp float;\n";
    for (const std::string& name : shader.switches) text += concat("#define ", name, "\n");
    // Features of 5 have bits 0 and 2 set, and so define TEXTURED and FOGGED.
    for (unsigned bit = 0; bit < std::size(featureNames); ++bit)
        if (features >> bit & 1) text += concat("#define ", featureNames[bit], "\n");
    for (const auto& vector : shader.vectors) text += formatText("#define HAS{0}\nuniform vec4 {0};\n", vector.key);
    for (const auto& texture : shader.textures)
        text += formatText("#define HAS{0}\nuniform sampler2D {0};\n", texture.key);
    int number = 0; // by which the driver names the file in its complaints
    for (const std::string& file : {std::string("Common"), shader.source}) {
        const Result<std::string> part = Resources::read(concat("Shader/", file, ".glsl"));
        if (!part) return part;
        // The line count starts anew for each file, so the driver's complaints give lines as they
        // are in that file.
        text += concat("\n#line 1 ", number++, "\n", *part);
    }
    return text;
}

Result<> attachStage(GLuint program, GLenum stage, const std::string& source) {
    // The version has to come before everything else in GLSL, so it is a piece of its own. Both
    // stages get the same source, and VERTEX tells them apart.
    const char* pieces[] = {"#version 330 core\n", stage == GL_VERTEX_SHADER ? "#define VERTEX\n" : "", source.c_str()};
    const GLuint compiled = glCreateShader(stage);
    glShaderSource(compiled, std::size(pieces), pieces, nullptr);
    glCompileShader(compiled);
    GLint succeeded = 0;
    char report[1024] = "";
    glGetShaderiv(compiled, GL_COMPILE_STATUS, &succeeded);
    glGetShaderInfoLog(compiled, sizeof report, nullptr, report);
    glAttachShader(program, compiled);
    // An attached shader is only marked for deletion here, and goes away with its program.
    glDeleteShader(compiled);
    return succeeded ? Result<>() : Failure{report};
}

} // namespace

const Program& Program::use(const Shader& shader, unsigned features) {
    // A reference to the slot, so that a new program is stored with the shader and found by the
    // next draw.
    Ref<Program>& program = shader.programs[features];
    if (!program) program = make<Program>();
    // Also true after the display was lost: the same `Program` is then built again in place.
    if (!program->handle.exists()) program->build(shader, features);
    glUseProgram(program->handle.id());
    return *program;
}

void Program::build(const Shader& shader, unsigned features) {
    const Result<std::string> source = assembleSource(shader, features);
    // A failed build still leaves an existing handle, so a broken shader isn't compiled again for
    // each draw, only once the handle is lost.
    if (const Result<> linked = source ? link(*source) : Failure{source.error()}; !linked) {
        logErrorOnce("The shader \"", shader.name, "\" can't be compiled (0 is Common.glsl, 1 is ", shader.source,
                     ".glsl): ", trim(linked.error()));
        if (const Result<> standIn = link(placeholderSource); !standIn) logErrorOnce(standIn.error());
    }
    findUniforms(shader);
}

Result<> Program::link(const std::string& source) {
    // Starts from an empty program, as the stages of a failed attempt would otherwise still be
    // attached when the placeholder is linked.
    handle.release();
    handle.ensure();
    for (const GLenum stage : {GL_VERTEX_SHADER, GL_FRAGMENT_SHADER})
        if (Result<> attached = attachStage(handle.id(), stage, source); !attached) return attached;
    glLinkProgram(handle.id());
    GLint succeeded = 0;
    char report[1024] = "";
    glGetProgramiv(handle.id(), GL_LINK_STATUS, &succeeded);
    glGetProgramInfoLog(handle.id(), sizeof report, nullptr, report);
    return succeeded ? Result<>() : Failure{report};
}

void Program::findUniforms(const Shader& shader) {
    const auto locate = [this](const std::string& name) { return glGetUniformLocation(handle.id(), name.c_str()); };
    // The sampler units below are written to the current program, so it has to be this one.
    glUseProgram(handle.id());
    // A uniform that this variant doesn't use gets -1, which `set` skips.
    std::ranges::transform(uniformNames, locations.begin(), locate);
    glUniform1i(locate("uShadowMap"), shadowUnit);
    glUniform1i(locate("uLightMap"), lightMapUnit);

    vectors.clear();
    for (const auto& vector : shader.vectors)
        if (locate(vector.key) >= 0) vectors.add({vector.key, locate(vector.key)});
    textures.clear();
    for (const auto& [name, blank] : shader.textures) {
        if (locate(name) < 0) continue;
        // Units are given in the order of the kept textures: the first gets 2, the next 3.
        // `setProperties` counts through the same list in the same way, so the two have to stay in
        // step.
        glUniform1i(locate(name), firstMaterialUnit + textures.size());
        textures.add({name, blank == Shader::BlankTexture::white ? Texture::white() : Texture::black()});
    }
}

void Program::set(Uniform uniform, const Mat4& value) const {
    const int location = locations[static_cast<int>(uniform)];
    if (location >= 0) glUniformMatrix4fv(location, 1, GL_FALSE, &value.columns[0].x);
}

void Program::set(Uniform uniform, std::span<const Vec4> values) const {
    const int location = locations[static_cast<int>(uniform)];
    // Needs at least one value, as the address of the first is taken.
    if (location >= 0) glUniform4fv(location, values.size(), &values[0].x);
}

void Program::setProperties(const Material& material, const Texture* mainTexture, const Texture* target) const {
    for (const auto& [name, location] : vectors) {
        const Vec4 value = material.vector(name);
        glUniform4fv(location, 1, &value.x);
    }
    for (int unit = firstMaterialUnit; const auto& [name, blank] : textures) {
        // The main texture comes from the caller, since a draw can replace the material's own.
        const Texture* texture = name == Material::mainTextureProperty ? mainTexture : material.texture(name).get();
        glActiveTexture(GL_TEXTURE0 + unit++);
        (texture && texture != target ? *texture : *blank).bind();
    }
}

} // namespace engine
