/*
 * Turns the catalogue's text into shaders and finds them by name. The first lookup reads the
 * catalogue, and define parses it into a tree whose entries are walked from parent to child, each
 * child starting as a copy of its parent. The finished shaders go into one dictionary, which find,
 * named and the loader of ".shader" files share. Faults in single settings are logged and the rest
 * still counts.
 */
#include "engine/render/Shader.h"

#include "engine/assets/Resources.h"
#include "engine/render/gpu/Program.h"
#include "engine/scene/TreeText.h"

namespace engine {

DESCRIBE_ENUM(BlendMode, opaque, alpha, premultiplied, additive)
DESCRIBE_ENUM(DepthMode, write, test, behind, ignore)
DESCRIBE_ENUM(Sides, front, back, both)
DESCRIBE(Shader, source, switches, blend, depth, sides, queue, lit, castsShadows, ("private"), name, vectors, textures,
         programs)

namespace {

constexpr const char* catalogueFile = "Shader/Catalogue.txt";

Dictionary<std::string, Ref<Shader>> knownShaders;

void applySetting(Shader& shader, const TreeSetting& setting) {
    const std::string word = setting.value.text();
    // A leading underscore marks a property for materials. Other names set a described field of
    // the shader itself, unless that is internal.
    if (!setting.name.starts_with('_')) {
        const Member* field = typeOf<Shader>().member(setting.name);
        if (!field || field->role == MemberRole::internal) throw Fault("There is no such setting.");
        // A list field may be given a single value without list syntax, so one switch can be
        // written as a bare word.
        const bool isLoneItem = field->type->form == ValueType::Form::list && !setting.value.isList();
        field->set(&shader, isLoneItem ? Value(ValueList{setting.value}) : setting.value);
    } else if (word == "white") shader.textures[setting.name] = Shader::BlankTexture::white;
    else if (word == "black") shader.textures[setting.name] = Shader::BlankTexture::black;
    else shader.vectors[setting.name] = Shader::readVector(setting.value);
}

/// A line starts from all that the line above it has; one whose name is in parentheses only hands its settings down.
void defineEntry(const TreeNode& entry, const Shader& inherited, std::string_view file) {
    const Ref<Shader> shader = make<Shader>(inherited);
    shader->name = entry.name;
    for (const TreeSetting& setting : entry.settings) {
        try {
            applySetting(*shader, setting);
        } catch (const Fault& fault) {
            logError(file, ": line ", setting.line, ": ", setting.name, ": ", fault.what());
        }
    }
    // The first shader of a name stays and a second is only logged. The children are defined in
    // either case, and also below a name in parentheses.
    if (!entry.name.starts_with('(') && !knownShaders.tryAdd(entry.name, shader))
        logError(file, ": line ", entry.line, ": \"", entry.name, "\" is defined twice.");
    for (const TreeNode& child : entry.children) defineEntry(child, *shader, file);
}

void readCatalogueOnce() {
    static bool done = false;
    if (done) return;
    const Result<std::string> text = Resources::read(catalogueFile);
    // Set only when the file could be read, so a failed read is tried again at the next lookup.
    // Faulty text, though, isn't parsed twice.
    done = static_cast<bool>(text);
    if (text) Shader::define(*text, catalogueFile);
}

Result<Ref<Object>> readShaderName(const AssetFile& file) {
    const Ref<Shader> shader = Shader::find(trim(file.bytes));
    if (!shader) return Failure{concat("there is no shader \"", trim(file.bytes), "\"")};
    return Ref<Object>(shader);
}

const AssetFormat shaderFormat(described<Shader>, {".shader"}, readShaderName);

} // namespace

Ref<Shader> Shader::find(std::string_view name) {
    readCatalogueOnce();
    return knownShaders.valueOr(name);
}

Ref<Shader> Shader::named(std::string_view name) {
    if (Ref<Shader> shader = find(name)) return shader;
    logErrorOnce("There is no Shader \"", name, "\".");
    return placeholder();
}

Ref<Shader> Shader::placeholder() {
    // Built here rather than looked up, so that it is there even when the catalogue can't be read.
    static const Ref<Shader> magenta = [] {
        const Ref<Shader> shader = make<Shader>();
        shader->name = "Engine/Placeholder";
        shader->sides = Sides::both;
        return shader;
    }();
    return magenta;
}

void Shader::define(std::string_view catalogue, std::string_view file) {
    const Result<List<TreeNode>> entries = parseTreeText(catalogue);
    if (!entries) return logError(file, " can't be read: ", entries.error());
    for (const TreeNode& entry : *entries) defineEntry(entry, Shader(), file);
}

Vec4 Shader::readVector(const Value& written) {
    // Two numbers fill x and y, and a lone number fills x. Text that reads as a hex colour is
    // taken as one before it is tried as a number. Longer lists go through Color and arrive as r,
    // g, b, a.
    if (written.isList() && written.list().size() == 2) return {valueAs<Vec2>(written).x, valueAs<Vec2>(written).y};
    if (!written.isList() && !Color::fromHex(written.text())) return {valueAs<float>(written)};
    const Color color = valueAs<Color>(written);
    return {color.r, color.g, color.b, color.a};
}

} // namespace engine
