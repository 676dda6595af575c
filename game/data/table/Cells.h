#pragma once
#include "engine/core/Core.h"

using namespace engine;

/// Cuts a line of a table into its cells.
///
/// A cell in single or double quotes is taken as written, also when it is empty. Outside quotes blanks are dropped,
/// and so is a cell that is left empty: the cells behind it move up.
List<std::string> SplitCells(std::string_view line, char separator = ',');

/// The value of a cell; nothing when it is not a T, as the empty text is no number. Never follows the locale.
template<class T> std::optional<T> ConvertCell(std::string_view cell) = delete;
template<> std::optional<int> ConvertCell(std::string_view cell);
template<> std::optional<unsigned> ConvertCell(std::string_view cell);
template<> std::optional<std::int64_t> ConvertCell(std::string_view cell);
template<> std::optional<float> ConvertCell(std::string_view cell);
template<> std::optional<std::string> ConvertCell(std::string_view cell);

/// What a read answers when its default is a T: any kind of text gives a `std::string`.
template<class T> using CellValue = std::conditional_t<std::is_convertible_v<T, std::string_view>, std::string, T>;

/// How a key of type T is passed.
template<class T> using TableKey = std::conditional_t<std::same_as<T, std::string>, std::string_view, T>;
