#pragma once
#include <string_view>

/// Which attributes a formation adds to its main hero: the key of the table "formationattribute".
enum class FormationType { None, HP, ATK, DEF };

/// Empty for `None`.
constexpr std::string_view getFormationTypeSpriteName(FormationType type) {
    if (type == FormationType::None) return "";
    return type == FormationType::DEF ? "ID_UI_p398" : type == FormationType::ATK ? "ID_UI_p399" : "ID_UI_p400";
}
