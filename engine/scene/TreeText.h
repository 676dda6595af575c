#pragma once
#include "engine/core/Core.h"

// The syntax of templates, scenes and hand-written clips; docs/content.md explains it.
namespace engine {

/// `name=value`, or a bare name, which means `name=true`. Words are texts: the field's type decides what they mean.
struct TreeSetting {
    std::string name;
    Value value;
    int line = 0;
};

/// A line with all that is indented below it: an object, or with a leading "+" a component.
struct TreeNode {
    std::string name;
    int line = 0;
    List<TreeSetting> settings;
    List<TreeNode> components;
    List<TreeNode> children;
};

/// The objects at the top of the text. A failure names the line.
Result<List<TreeNode>> parseTreeText(std::string_view text);

} // namespace engine
