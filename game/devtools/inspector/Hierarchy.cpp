#include "game/devtools/inspector/Hierarchy.h"

#include "game/devtools/console/Reflection.h"

namespace {

constexpr float foldWidth = 25, levelIndent = 20;

void SortByName(List<Ref<SceneObject>>& objects) {
    std::ranges::sort(objects, {},
                      [](const Ref<SceneObject>& each) { return std::pair(toLower(each->name), each->instanceId()); });
}

const Type* ComponentTypeNamed(std::string_view name) {
    const auto* found = Type::all().findIf([name](const Type* type) {
        return equalsIgnoringCase(Reflection::ShortName(*type), name) && type->is(typeOf<Component>());
    });
    return found ? *found : nullptr;
}

bool IsService(const Ref<SceneObject>& root) {
    return root->name.starts_with('#') || root->name.starts_with("(singleton)");
}

} // namespace

List<Ref<SceneObject>> Hierarchy::Find(std::string_view word, SearchType type) {
    std::string keyword = toLower(trim(word));
    if (type == SearchType::All && keyword.starts_with("t:")) {
        keyword = std::string(trim(keyword.substr(2)));
        type = SearchType::Type;
    }
    const Type* component = type == SearchType::Name ? nullptr : ComponentTypeNamed(keyword);
    List<Ref<SceneObject>> found;
    for (const Ref<SceneObject>& root : World::roots())
        root->visitTree([&](SceneObject& each) {
            if ((type != SearchType::Type && containsText(toLower(each.name), keyword)) ||
                (component && each.get(*component)))
                found.add(&each);
        });
    SortByName(found);
    return found;
}

std::optional<Ref<SceneObject>> Hierarchy::Draw(const Ref<SceneObject>& selected, bool showAll, int depth) {
    current = selected;
    DevGui::label("<b>Hierarchy</b>");
    DrawSearchRow(depth);
    view.Begin("Objects", {}, true);
    if (search.empty()) {
        List<Ref<SceneObject>> roots = World::roots();
        if (!showAll) roots.removeIf(IsService);
        DrawLevel(roots, 0);
    } else {
        for (const Ref<SceneObject>& hit : searchResult)
            if (hit) DrawName(*hit);
    }
    const Rect rows = Rect::between(view.clipRect.min(), {view.clipRect.max().x, DevGui::lastRect().max().y});
    if (DevGui::wasViewPressed(false) && GUILayoutExt::WasPressedOutside(rows)) tapped = Ref<SceneObject>();
    view.End();
    current = nullptr;
    return std::exchange(tapped, std::nullopt);
}

void Hierarchy::ClearSearch() {
    search.clear();
    searchType = 0;
    searchResult.clear();
}

void Hierarchy::Reveal(const SceneObject& object) {
    for (Ref<SceneObject> above = object.parent(); above; above = above->parent())
        if (!expanded.contains(above->instanceId())) expanded.add(above->instanceId());
}

void Hierarchy::DrawSearchRow(int depth) {
    static const List<std::string> typeNames{"All", "Name", "Type"};
    const int typeBefore = searchType;
    searchTypeBox.Draw(searchType, typeNames, "Search", typeNames.size(), depth);
    DevGui::sameLine();
    const bool typed =
        DevGui::textField("SearchField", search, {.width = -foldWidth - 6, .placeholder = typeNames[searchType]});
    DevGui::sameLine();
    if (DevGui::button(search.empty() ? "<color=grey>X" : "X", foldWidth)) search.clear();

    if (search.empty() || (!typed && searchType == typeBefore && Clocks::real() < refreshTime)) return;
    refreshTime = Clocks::real() + 1;
    searchResult = Find(search, static_cast<SearchType>(searchType));
}

void Hierarchy::DrawLevel(List<Ref<SceneObject>> objects, int level) {
    SortByName(objects);
    for (const Ref<SceneObject>& object : objects) {
        const int id = object->instanceId();
        const bool isExpanded = expanded.contains(id), hasChildren = !object->children().empty();
        const float indent = level * levelIndent + (hasChildren ? 0 : foldWidth + 2);
        DevGui::indent(indent);
        if (hasChildren) {
            DevGui::pushId(id);
            if (DevGui::button(concat(isExpanded ? "-##" : "+##", object->name), foldWidth) && !expanded.remove(id))
                expanded.add(id);
            DevGui::popId();
            DevGui::sameLine(2);
        }
        DrawName(*object);
        DevGui::indent(-indent);
        if (isExpanded) DrawLevel(object->children(), level + 1);
    }
}

void Hierarchy::DrawName(SceneObject& object) {
    DevGui::pushId(object.instanceId());
    if (DevGui::row(concat(object.isSwitchedOn() ? " " : "<color=grey> ", object.name), current == &object))
        tapped = &object;
    DevGui::popId();
}
