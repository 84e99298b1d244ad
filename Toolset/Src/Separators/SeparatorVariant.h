#pragma once

#include "Platform/Objects/PageContent.h"
#include "Platform/Vantle/EnumSet.h"
#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

enum TSeparatorVariantKind { SVK_None, SVK_Black, SVK_Dotted, SVK_Gradient, SVK_White };

using CSeparatorKinds = Vtl::CEnumSet<TSeparatorVariantKind>;
inline constexpr CSeparatorKinds SK_Black = SVK_Black, SK_Dotted = SVK_Dotted, SK_Gradient = SVK_Gradient,
                                 SK_White = SVK_White, SK_Ruled = SK_Black | SK_Dotted,
                                 SK_Visible = SK_Ruled | SK_Gradient;

// A separator of any kind, or none. It only points to the separator, which must outlive it; variants are equal when
// they point to the same one. To ask an empty variant about its separator, or any for that of another kind, is an
// internal error.
class CSeparatorVariant {
public:
    CSeparatorVariant() = default;
    CSeparatorVariant(const CBlackSeparator* separator) : CSeparatorVariant(SVK_Black, separator) {}
    CSeparatorVariant(const CDottedSeparator* separator) : CSeparatorVariant(SVK_Dotted, separator) {}
    CSeparatorVariant(const CGradientSeparator* separator) : CSeparatorVariant(SVK_Gradient, separator) {}
    CSeparatorVariant(const CWhiteSeparator* separator) : CSeparatorVariant(SVK_White, separator) {}
    bool operator==(const CSeparatorVariant&) const = default;

    TSeparatorVariantKind GetKind() const { return kind; }
    bool IsOneOf(CSeparatorKinds kinds) const { return kinds.Has(kind); }
    bool IsEmpty() const { return kind == SVK_None; }
    bool IsBlack() const { return kind == SVK_Black; }
    bool IsDotted() const { return kind == SVK_Dotted; }
    bool IsGradient() const { return kind == SVK_Gradient; }
    bool IsWhite() const { return kind == SVK_White; }

    // Its address is the variant's identity, for sets and maps.
    const CSeparator& GetSeparator() const { return as<CSeparator>(!IsEmpty()); }
    const CBlackSeparator& GetBlackSeparator() const { return as<CBlackSeparator>(IsBlack()); }
    const CDottedSeparator& GetDottedSeparator() const { return as<CDottedSeparator>(IsDotted()); }
    const CGradientSeparator& GetGradientSeparator() const { return as<CGradientSeparator>(IsGradient()); }
    const CWhiteSeparator& GetWhiteSeparator() const { return as<CWhiteSeparator>(IsWhite()); }

    bool IsVertical() const { return GetSeparator().IsVertical; }
    CQuality GetQuality() const { return GetSeparator().Quality; }
    const CSRect& GetRect() const { return GetSeparator().GetRect(); }
    int GetLeft() const { return GetRect().left; }
    int GetTop() const { return GetRect().top; }
    int GetRight() const { return GetRect().right; }
    int GetBottom() const { return GetRect().bottom; }
    int GetWidth() const { return GetRect().Width(); }
    int GetHeight() const { return GetRect().Height(); }
    int GetCenterX() const { return Velmora::GetCenterX(GetRect()); }
    int GetCenterY() const { return Velmora::GetCenterY(GetRect()); }

private:
    CSeparatorVariant(TSeparatorVariantKind kind, const CSeparator* separator) : kind(kind), separator(separator)
    {
        Vtl::CheckInternal(separator != nullptr);
    }
    template<class T>
    const T& as(bool isOfKind) const
    {
        Vtl::CheckInternal(isOfKind);
        return static_cast<const T&>(*separator);
    }

    TSeparatorVariantKind kind = SVK_None;
    const CSeparator* separator = nullptr;
};

using CSeparatorVariants = Vtl::CArray<CSeparatorVariant>;

// The page's separators of one direction and these kinds that overlap the rectangle: black ones first, then
// dotted, gradient and white ones. White ones come only for the vertical direction.
CSeparatorVariants CollectSeparatorVariantsInRect(
    const CPageContent& content, const CSRect& rect, bool isVertical, CSeparatorKinds kinds);
// Whether there are any.
bool HasSeparatorsInRect(const CPageContent& content, const CSRect& rect, bool isVertical, CSeparatorKinds kinds);

// False for separators of different directions.
bool AreSeparatorsParallelWithAlignedEnds(CSeparatorVariant a, CSeparatorVariant b, int maxEndShift, int minDistance);

}
