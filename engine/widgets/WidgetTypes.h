#pragma once
// The toolkit's classes by name only: all that a header needs for its `Ref` fields.

namespace engine {

class AlphaTween;
class Anchor;
class Atlas;
class Button;
class ColorTween;
class EdgeAnchors;
class Font;
class GridLayout;
class ImageWidget;
class InterfaceCamera;
class InterfaceRoot;
class Label;
class Panel;
class Picture;
class ScrollBar;
class ScrollView;
class SizeTween;
class Slider;
class SpringMover;
class Sprite;
class TableLayout;
class TextField;
class Toggle;
class TouchArea;
class Widget;

} // namespace engine
