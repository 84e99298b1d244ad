#pragma once

#include "Lines/DropCapDocumentModelObject.h"
#include "Lines/LineDocumentModelObject.h"
#include "Text/Paragraphs/TextAlignment.h"

namespace Velmora {

// Which rule of the paragraphs builder formed a paragraph.
enum class TParagraphOrigin {
    Leftover, // lines that no rule placed
    Body,     // lines along the edges of their text
    Inset,    // lines set in from these edges, as a quotation is
    Block     // a few lines by themselves, as a heading is
};

// Lines of one direction and inversion that belong together, perhaps with a drop cap beside the first ones. Competing
// paragraphs share their lines. The flags come first, then lines and drop cap, then Calculate.
class CParagraphDocumentModelObject : public CDocumentModelObject {
public:
    static Vtl::CPtr<CParagraphDocumentModelObject> Create(const CPagePtr& source);
    // Calculated, with the line's page and flags.
    static Vtl::CPtr<CParagraphDocumentModelObject> FromLine(
        Vtl::CPtr<CLineDocumentModelObject> line, TTextAlignment alignment);

    bool IsInverted() const { return isInverted; }
    bool IsVertical() const { return isVertical; }
    TTextAlignment GetAlignment() const { return alignment; }
    TParagraphOrigin GetOrigin() const { return origin; }
    const Vtl::CPtr<CDropCapDocumentModelObject>& GetDropCap() const { return dropCap; } // may be null
    CQuality GetQuality() const { return quality; }                                      // undefined until calculated

    // Where most lines begin and end and have their centres: in x, even in vertical text. -1 without lines.
    int GetLeftEdge() const { return leftEdge; }
    int GetRightEdge() const { return rightEdge; }
    int GetCenter() const { return center; }
    // From the left edge, negative if it hangs. 0 unless it is more than a line's height.
    int GetFirstLineIndent() const { return firstLineIndent; }

    // These are an internal error unless the paragraph is calculated. Pixels, -1 if there is nothing to measure.
    const CLineObjects& GetLines() const { return calculated().lines; } // by GetBottom
    int GetLineHeight() const { return calculated().lineHeight; }
    int GetInterlineGap() const { return calculated().interlineGap; }
    int GetWordSpacing() const { return calculated().wordSpacing; }

    void SetInverted(bool value) { isInverted = value; }
    void SetVertical(bool value) { isVertical = value; }
    void SetAlignment(TTextAlignment value) { alignment = value; }
    void SetOrigin(TParagraphOrigin value) { origin = value; }
    // After these two the paragraph is no longer calculated.
    void AddLine(Vtl::CPtr<CLineDocumentModelObject> line);
    void SetDropCap(Vtl::CPtr<CDropCapDocumentModelObject> value);
    // Orders the lines, sets the rectangle, measures and rates the paragraph. The language group is that of its page.
    void Calculate();
    // These overrule what was calculated, until the next time.
    void SetFirstLineIndent(int value) { firstLineIndent = value; }
    void SetEdges(int left, int right, int newCenter); // 0 <= left <= centre <= right
    // The paragraph stays calculated, and keeps its edges and its indent.
    void RemoveDropCap();

private:
    explicit CParagraphDocumentModelObject(const CPagePtr& source);

    const CParagraphDocumentModelObject& calculated() const
    {
        Vtl::CheckInternal(isCalculated);
        return *this;
    }
    void checkFlags(const CLineDocumentModelObject& line) const;
    void calculateEdges();
    void takeEdgesFrom(const CSRect& bounds);
    CQuality calculateQuality() const;
    CQuality rateShape() const;
    CQuality rateLineHeights() const;
    CQuality rateAlignment() const;

    bool isInverted = false, isVertical = false, isCalculated = false;
    TTextAlignment alignment = TA_Undefined;
    TParagraphOrigin origin = TParagraphOrigin::Leftover;
    CQuality quality;
    int lineHeight = -1, interlineGap = -1, wordSpacing = -1;
    int leftEdge = -1, rightEdge = -1, center = -1, firstLineIndent = 0;
    CLineObjects lines;
    Vtl::CPtr<CDropCapDocumentModelObject> dropCap;
};

using CParagraphs = Vtl::CArray<Vtl::CPtr<CParagraphDocumentModelObject>>;

}
