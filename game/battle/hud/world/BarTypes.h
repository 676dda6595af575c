#pragma once

enum class BarColor { Green, Blue, Red, Count };

/// What a bar with tick marks belongs to.
enum class ARAM_Bar_Type { NORMAL, TOWER, DOBJECT, COUNT };
