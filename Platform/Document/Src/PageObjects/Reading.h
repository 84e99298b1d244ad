#pragma once

#include "Platform/Objects/WordFragment.h"

// What reading words and lines has in common: whoever reads knows only text that runs from left to right.

namespace Velmora::PageObjects {

inline CSRect Transpose(const CSRect& rect)
{
    return {rect.top, rect.left, rect.bottom, rect.right};
}

// The rectangle of a word or line, vertical ones transposed.
template<class T>
CSRect ReadingRect(const T& object)
{
    return object.IsVertical ? Transpose(object.GetRect()) : object.GetRect();
}

inline bool IsWord(const CWordFragment& word)
{
    return word.TextQuality >= 512;
}

// A word or a mark, not a drawing or a blot.
inline bool IsText(const CWordFragment& word)
{
    return std::max(word.TextQuality, word.PunctuationQuality) >= 512;
}

// A dot, dash, bullet or the like.
inline bool IsMark(const CWordFragment& word)
{
    return word.PunctuationQuality >= 512 && word.TextQuality < 102;
}

}
