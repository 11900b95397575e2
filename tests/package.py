#!/usr/bin/env python3
"""Checks DOCX packages, zipped or as folders.

    package.py PACKAGE ...                            one line for each fault, exit code 1 when there is any
    package.py --text [--skip-contents] PACKAGE ...   the text, one line for each paragraph that has any

As a module: faults(Package(path)), paragraphs(Package(path)).
"""

import argparse
import pathlib
import posixpath
import sys
import urllib.parse
import xml.etree.ElementTree as ElementTree
import zipfile

OFFICE = "http://schemas.openxmlformats.org/"
STRICT = "http://purl.oclc.org/ooxml/"
PREFIXES = {
    OFFICE + "wordprocessingml/2006/main": "w",
    OFFICE + "officeDocument/2006/relationships": "r",
    OFFICE + "officeDocument/2006/math": "m",
    OFFICE + "drawingml/2006/main": "a",
    OFFICE + "drawingml/2006/picture": "pic",
    OFFICE + "drawingml/2006/wordprocessingDrawing": "wp",
    OFFICE + "markup-compatibility/2006": "mc",
    OFFICE + "package/2006/content-types": "ct",
    OFFICE + "package/2006/relationships": "rel",
    STRICT + "wordprocessingml/main": "w",
    STRICT + "officeDocument/relationships": "r",
    STRICT + "officeDocument/math": "m",
    STRICT + "drawingml/main": "a",
    STRICT + "drawingml/picture": "pic",
    STRICT + "drawingml/wordprocessingDrawing": "wp",
}

BORDERS = "top left|start bottom right|end"
NOTE_PROPERTIES = "pos numFmt numStart numRestart "

# The children of an element in the order of the schema; "a|b" may stand in any order. In the elements of OPEN others
# may follow.
SEQUENCES = {
    "w:pPr": """pStyle keepNext keepLines pageBreakBefore framePr widowControl numPr suppressLineNumbers pBdr shd tabs
        suppressAutoHyphens kinsoku wordWrap overflowPunct topLinePunct autoSpaceDE autoSpaceDN bidi adjustRightInd
        snapToGrid spacing ind contextualSpacing mirrorIndents suppressOverlap jc textDirection textAlignment
        textboxTightWrap outlineLvl divId cnfStyle rPr sectPr pPrChange""",
    "w:rPr": """ins|del|moveFrom|moveTo rStyle rFonts b bCs i iCs caps smallCaps strike dstrike outline shadow emboss
        imprint noProof snapToGrid vanish webHidden color spacing w kern position sz szCs highlight u effect bdr shd
        fitText vertAlign rtl cs em lang eastAsianLayout specVanish oMath rPrChange""",
    "w:sectPr": """headerReference|footerReference footnotePr endnotePr type pgSz pgMar paperSrc pgBorders lnNumType
        pgNumType cols formProt vAlign noEndnote titlePg textDirection bidi rtlGutter docGrid printerSettings
        sectPrChange""",
    "w:tblPr": """tblStyle tblpPr tblOverlap bidiVisual tblStyleRowBandSize tblStyleColBandSize tblW jc tblCellSpacing
        tblInd tblBorders shd tblLayout tblCellMar tblLook tblCaption tblDescription tblPrChange""",
    "w:tblPrEx": "tblW jc tblCellSpacing tblInd tblBorders shd tblLayout tblCellMar tblLook tblPrExChange",
    "w:tcPr": """cnfStyle tcW gridSpan hMerge vMerge tcBorders shd noWrap tcMar textDirection tcFitText vAlign hideMark
        headers cellIns cellDel cellMerge tcPrChange""",
    "w:pBdr": BORDERS + " between bar",
    "w:pgBorders": BORDERS,
    "w:tblBorders": BORDERS + " insideH insideV",
    "w:tcBorders": BORDERS + " insideH insideV tl2br tr2bl",
    "w:tblCellMar": BORDERS,
    "w:tcMar": BORDERS,
    "w:numbering": "numPicBullet abstractNum num numIdMacAtCleanup",
    "w:abstractNum": "nsid multiLevelType tmpl name styleLink numStyleLink lvl",
    "w:lvl": "start numFmt lvlRestart pStyle isLgl suff lvlText lvlPicBulletId legacy lvlJc pPr rPr",
    "w:num": "abstractNumId lvlOverride",
    "w:lvlOverride": "startOverride lvl",
    "w:numPr": "ilvl numId numberingChange ins",
    "w:footnotePr": NOTE_PROPERTIES + "footnote",
    "w:endnotePr": NOTE_PROPERTIES + "endnote",
    "w:font": """altName panose1 charset family notTrueType pitch sig embedRegular embedBold embedItalic
        embedBoldItalic""",
    "w:styles": "docDefaults latentStyles style",
    "w:docDefaults": "rPrDefault pPrDefault",
    "w:style": """name aliases basedOn next link autoRedefine hidden uiPriority semiHidden unhideWhenUsed qFormat locked
        personal personalCompose personalReply rsid pPr rPr tblPr trPr tcPr tblStylePr""",
    "w:tblStylePr": "pPr rPr tblPr trPr tcPr",
    "w:settings": """writeProtection view zoom removePersonalInformation removeDateAndTime doNotDisplayPageBoundaries
        displayBackgroundShape printPostScriptOverText printFractionalCharacterWidth printFormsData embedTrueTypeFonts
        embedSystemFonts saveSubsetFonts saveFormsData mirrorMargins alignBordersAndEdges bordersDoNotSurroundHeader
        bordersDoNotSurroundFooter gutterAtTop hideSpellingErrors hideGrammaticalErrors activeWritingStyle proofState
        formsDesign attachedTemplate linkStyles stylePaneFormatFilter stylePaneSortMethod documentType mailMerge
        revisionView trackRevisions doNotTrackMoves doNotTrackFormatting documentProtection autoFormatOverride
        styleLockTheme styleLockQFSet defaultTabStop autoHyphenation consecutiveHyphenLimit hyphenationZone
        doNotHyphenateCaps showEnvelope summaryLength clickAndTypeStyle defaultTableStyle evenAndOddHeaders
        bookFoldRevPrinting bookFoldPrinting bookFoldPrintingSheets drawingGridHorizontalSpacing
        drawingGridVerticalSpacing displayHorizontalDrawingGridEvery displayVerticalDrawingGridEvery
        doNotUseMarginsForDrawingGridOrigin drawingGridHorizontalOrigin drawingGridVerticalOrigin doNotShadeFormData
        noPunctuationKerning characterSpacingControl printTwoOnOne strictFirstAndLastChars noLineBreaksAfter
        noLineBreaksBefore savePreviewPicture doNotValidateAgainstSchema saveInvalidXml ignoreMixedContent
        alwaysShowPlaceholderText doNotDemarcateInvalidXml saveXmlDataOnly useXSLTWhenSaving saveThroughXslt showXMLTags
        alwaysMergeEmptyNamespace updateFields hdrShapeDefaults footnotePr endnotePr compat docVars rsids m:mathPr
        uiCompat97To2003 attachedSchema themeFontLang clrSchemeMapping doNotIncludeSubdocsInStats
        doNotAutoCompressPictures forceUpgrade captions readModeInkLockDown smartTagType schemaLibrary shapeDefaults
        doNotEmbedSmartTags decimalSymbol listSeparator""",
    "w:compat": """useSingleBorderforContiguousCells wpJustification noTabHangInd noLeading spaceForUL noColumnBalance
        balanceSingleByteDoubleByteWidth noExtraLineSpacing doNotLeaveBackslashAlone ulTrailSpace doNotExpandShiftReturn
        spacingInWholePoints lineWrapLikeWord6 printBodyTextBeforeHeader printColBlack wpSpaceWidth showBreaksInFrames
        subFontBySize suppressBottomSpacing suppressTopSpacing suppressSpacingAtTopOfPage suppressTopSpacingWP
        suppressSpBfAfterPgBrk swapBordersFacingPages convMailMergeEsc truncateFontHeightsLikeWP6 mwSmallCaps
        usePrinterMetrics doNotSuppressParagraphBorders wrapTrailSpaces footnoteLayoutLikeWW8 shapeLayoutLikeWW8
        alignTablesRowByRow forgetLastTabAlignment adjustLineHeightInTable autoSpaceLikeWord95 noSpaceRaiseLower
        doNotUseHTMLParagraphAutoSpacing layoutRawTableWidth layoutTableRowsApart useWord97LineBreakRules
        doNotBreakWrappedTables doNotSnapToGridInCell selectFldWithFirstOrLastChar applyBreakingRules
        doNotWrapTextWithPunct doNotUseEastAsianBreakRules useWord2002TableStyleRules growAutofit useFELayout
        useNormalStyleForList doNotUseIndentAsNumberingTabStop useAltKinsokuLineBreakRules allowSpaceOfSameStyleInTable
        doNotSuppressIndentation doNotAutofitConstrainedTables autofitToFirstFixedWidthCell underlineTabInNumList
        displayHangulFixedWidth splitPgBreakAndParaMark doNotVertAlignCellWithSp doNotBreakConstrainedForcedTable
        doNotVertAlignInTxbx useAnsiKerningPairs cachedColBalance compatSetting""",
    "m:mathPr": """mathFont brkBin brkBinSub smallFrac dispDef lMargin rMargin defJc preSp postSp interSp intraSp
        wrapIndent|wrapRight intLim naryLim""",
    "w:sdt": "sdtPr sdtEndPr sdtContent",
    "w:p": "pPr",
    "w:r": "rPr",
    "w:tbl": "tblPr tblGrid",
    "w:tr": "tblPrEx trPr",
    "w:tc": "tcPr",
    "wp:inline": "extent effectExtent docPr cNvGraphicFramePr a:graphic",
    "pic:pic": "nvPicPr blipFill spPr",
}
OPEN = {"w:p", "w:r", "w:tbl", "w:tr", "w:tc"}
MARKS = {"w:bookmarkStart", "w:bookmarkEnd", "w:proofErr", "w:permStart", "w:permEnd", "w:commentRangeStart",
         "w:commentRangeEnd", "w:moveFromRangeStart", "w:moveFromRangeEnd", "w:moveToRangeStart", "w:moveToRangeEnd"}


def ranks(element, sequence):
    prefix = element.partition(":")[0]
    return {name if ":" in name else f"{prefix}:{name}": rank
            for rank, group in enumerate(sequence.split()) for name in group.split("|")}


RANKS = {element: ranks(element, sequence) for element, sequence in SEQUENCES.items()}


def short(name):
    """"{http://…/main}p" as "w:p", also for the strict variant; a name of another namespace as it is."""
    space, brace, local = name[1:].partition("}") if name.startswith("{") else ("", "", name)
    prefix = PREFIXES.get(space)
    return f"{prefix}:{local}" if prefix else name


class Package:
    """The parts of a package by name ("word/document.xml"), with parsed XML where it is well-formed."""

    def __init__(self, path):
        path = pathlib.Path(path)
        if path.is_dir():
            self.files = {file.relative_to(path).as_posix(): file.read_bytes()
                          for file in sorted(path.rglob("*")) if file.is_file()}
        else:
            with zipfile.ZipFile(path) as archive:
                self.files = {name: archive.read(name) for name in archive.namelist() if not name.endswith("/")}
        self.trees = {}
        self.broken = []
        for name, content in self.files.items():
            if not name.lower().endswith((".xml", ".rels")):
                continue
            try:
                tree = ElementTree.fromstring(content)
            except ElementTree.ParseError as error:
                self.broken.append(f"{name}: not well-formed: {error}")
                continue
            for element in tree.iter():
                if isinstance(element.tag, str):
                    element.tag = short(element.tag)
                    if element.attrib:
                        attributes = {short(key): value for key, value in element.attrib.items()}
                        element.attrib.clear()
                        element.attrib.update(attributes)
            self.trees[name] = tree

    def relationships(self, part):
        folder, name = posixpath.split(part)
        tree = self.trees.get(posixpath.join(folder, "_rels", name + ".rels"))
        return [] if tree is None else list(tree.iter("rel:Relationship"))

    def target(self, part, relationship):
        """The name of the part that an internal relationship means."""
        address = urllib.parse.unquote(relationship.get("Target", "").partition("#")[0])
        return posixpath.normpath(posixpath.join("/", posixpath.dirname(part), address)).lstrip("/")

    def byType(self, part, kind):
        return [self.target(part, relationship) for relationship in self.relationships(part)
                if relationship.get("Type", "").endswith("/" + kind) and relationship.get("TargetMode") != "External"]

    def mainPart(self):
        return next(iter(self.byType("", "officeDocument")), None)

    def stories(self):
        """The main part, then notes, then the headers and footers in use."""
        main = self.mainPart()
        names = [main, *self.byType(main or "", "footnotes"), *self.byType(main or "", "endnotes")]
        root = self.trees.get(main)
        used = {element.get("r:id") for element in root.iter()
                if element.tag in {"w:headerReference", "w:footerReference"}} if root is not None else set()
        names += [self.target(main, relationship) for relationship in self.relationships(main or "")
                  if relationship.get("Id") in used]
        return [name for name in dict.fromkeys(names) if name in self.trees]


def faults(package):
    found = list(package.broken)
    found += contentTypeFaults(package) + relationshipFaults(package)
    for name, tree in package.trees.items():
        if tree.tag.startswith(("w:", "m:")):
            found += orderFaults(name, tree) + tableFaults(name, tree)
    found += numberFaults(package) + styleFaults(package) + listFaults(package)
    return found


def contentTypeFaults(package):
    tree = package.trees.get("[Content_Types].xml")
    if tree is None:
        return ["[Content_Types].xml is missing"]
    defaults = {entry.get("Extension", "").lower() for entry in tree.iter("ct:Default")}
    overrides = {urllib.parse.unquote(entry.get("PartName", "")).lstrip("/").lower()
                 for entry in tree.iter("ct:Override")}
    names = {name.lower() for name in package.files}
    found = [f"{name}: no content type" for name in package.files
             if name != "[Content_Types].xml" and name.lower() not in overrides
             and posixpath.splitext("x" + posixpath.basename(name))[1][1:].lower() not in defaults]
    return found + [f"{name}: has a content type, but doesn't exist" for name in sorted(overrides - names)]


def relationshipFaults(package):
    found = []
    if package.mainPart() is None:
        found.append("_rels/.rels: names no main part")
    names = {name.lower() for name in package.files}
    for part in ["", *package.files]:
        known = set()
        for relationship in package.relationships(part):
            number, address = relationship.get("Id"), relationship.get("Target")
            if number in known:
                found.append(f"{part}: duplicate relationship {number}")
            known.add(number)
            if relationship.get("TargetMode") != "External" and package.target(part, relationship).lower() not in names:
                found.append(f"{part}: relationship {number} leads to {address}, which doesn't exist")
        tree = package.trees.get(part)
        for element in tree.iter() if tree is not None and not part.endswith(".rels") else []:
            for key, value in element.attrib.items():
                if key.startswith("r:") and value not in known and (value or key in {"r:id", "r:embed", "r:link"}):
                    found.append(f'{part}: {element.tag} {key}="{value}" has no relationship')
    return found


def orderFaults(part, tree):
    found = []
    for element in tree.iter():
        order = RANKS.get(element.tag)
        if order is None:
            continue
        highest, before = -1, None
        for child in element:
            rank = order.get(child.tag)
            if child.tag in MARKS or not isinstance(child.tag, str):
                continue
            if rank is None:
                # Extensions bring elements of other namespaces.
                if element.tag in OPEN:
                    highest, before = len(order), child.tag
                elif child.tag.startswith("w:"):
                    found.append(f"{part}: {child.tag} is no child of {element.tag}")
            elif rank < highest:
                found.append(f"{part}: in {element.tag}, {child.tag} stands after {before}")
            else:
                highest, before = rank, child.tag
    return found


def endsWithParagraph(element):
    blocks = [child for child in element if child.tag not in MARKS]
    if not blocks:
        return False
    return blocks[-1].tag == "w:p" or (
        blocks[-1].tag in {"w:sdt", "w:sdtContent", "w:customXml", "w:ins", "w:del"} and endsWithParagraph(blocks[-1]))


def tableFaults(part, tree):
    found = []
    for element in tree.iter():
        if element.tag == "w:tbl" and next(element.iter("w:tr"), None) is None:
            found.append(f"{part}: w:tbl without w:tr")
        elif element.tag == "w:tr" and next(element.iter("w:tc"), None) is None:
            found.append(f"{part}: w:tr without w:tc")
        elif element.tag == "w:tc" and not endsWithParagraph(element):
            found.append(f"{part}: w:tc doesn't end with w:p")
    return found


def numberFaults(package):
    """Numbers and names that must be unique, and notes that must exist."""
    found = []
    seen = set()
    for part in package.stories():
        for element in package.trees[part].iter():
            keys = []
            if element.tag == "w:bookmarkStart":
                # Word processors compare names without regard to case.
                keys = [("bookmark number", element.get("w:id")), ("bookmark", element.get("w:name", "").casefold())]
            elif element.tag == "wp:docPr":
                keys = [("drawing number", element.get("id"))]
            for key in keys:
                if key in seen:
                    found.append(f"{part}: duplicate {key[0]} {key[1]}")
                seen.add(key)
    main = package.mainPart() or ""
    for kind in ("footnote", "endnote"):
        notes = {note.get("w:id") for name in package.byType(main, kind + "s") if name in package.trees
                 for note in package.trees[name].iter("w:" + kind)}
        for part in [main, *package.byType(main, "settings")]:
            for element in package.trees[part].iter() if part in package.trees else []:
                if element.tag in {f"w:{kind}", f"w:{kind}Reference"} and element.get("w:id") not in notes:
                    found.append(f"{part}: {kind} {element.get('w:id')} doesn't exist")
    return found


def styleFaults(package):
    found = []
    defined = set()
    main = package.mainPart() or ""
    parts = [name for kind in ("styles", "numbering") for name in package.byType(main, kind) if name in package.trees]
    for part in parts:
        for style in package.trees[part].iter("w:style"):
            key = (style.get("w:type", "paragraph"), style.get("w:styleId"))
            if key in defined:
                found.append(f"{part}: duplicate style {key[1]}")
            defined.add(key)
    kinds = {"w:pStyle": "paragraph", "w:rStyle": "character", "w:tblStyle": "table"}
    missing = {}
    for part in [*package.stories(), *parts]:
        for element in package.trees[part].iter():
            kind = kinds.get(element.tag)
            style = element.get("w:val")
            if kind and (kind, style) not in defined:
                missing.setdefault((part, kind, style))
    return found + [f"{part}: {kind} style {style} isn't defined" for part, kind, style in missing]


def listFaults(package):
    main = package.mainPart() or ""
    trees = [package.trees[name] for name in package.byType(main, "numbering") if name in package.trees]
    definitions = {element.get("w:abstractNumId") for tree in trees for element in tree.iter("w:abstractNum")}
    lists = {"0"}
    found = []
    for tree in trees:
        for element in tree.iter("w:num"):
            lists.add(element.get("w:numId"))
            for definition in element.iter("w:abstractNumId"):
                if definition.get("w:val") not in definitions:
                    found.append(f"list {element.get('w:numId')}: definition {definition.get('w:val')} doesn't exist")
    missing = {}
    for part in [*package.stories(), *package.byType(main, "styles")]:
        for properties in package.trees[part].iter("w:numPr") if part in package.trees else []:
            for element in properties.iter("w:numId"):
                if element.get("w:val") not in lists:
                    missing.setdefault((part, element.get("w:val")))
    return found + [f"{part}: list {number} doesn't exist" for part, number in missing]


CHARACTERS = {"w:tab": "\t", "w:ptab": "\t", "w:br": " ", "w:cr": " ", "w:noBreakHyphen": "\u2011",
              "w:softHyphen": "\u00ad"}


def paragraphs(package, skipContents=False):
    """The text of each paragraph that has any: main part, notes, headers, footers. The paragraphs of a text box follow
    the one that holds it; deleted text and reading aids (ruby) aren't there. Of equal headers or footers, which some
    writers share among sections, one counts. skipContents leaves out the table of contents."""
    lines = []

    def walk(element, text):
        """Adds the text below `element` to `text`, the pieces of the paragraph around it."""
        for child in element:
            if child.tag == "w:p":
                own, place = [], len(lines)
                lines.append("")
                walk(child, own)
                lines[place] = "".join(own)
            elif child.tag in {"w:t", "m:t"}:
                text.append(child.text or "")
            elif child.tag in CHARACTERS:
                text.append(CHARACTERS[child.tag])
            elif child.tag == "mc:AlternateContent":
                walk(next(iter(child), ()), text)
            elif child.tag == "w:sdt" and skipContents and next(child.iter("w:docPartGallery"), None) is not None:
                continue
            elif child.tag not in {"w:pPr", "w:del", "w:moveFrom", "w:rt"}:
                walk(child, text)

    stories = {}
    for part in package.stories():
        lines.clear()
        walk(package.trees[part], [])
        stories.setdefault(tuple(line for line in lines if line.strip()))
    return [line for story in stories for line in story]


def main():
    parser = argparse.ArgumentParser(description="Checks DOCX packages, zipped or as folders.")
    parser.add_argument("packages", nargs="+", metavar="PACKAGE")
    parser.add_argument("--text", action="store_true", help="print the text, one line for each paragraph")
    parser.add_argument("--skip-contents", action="store_true", help="leave out the table of contents")
    arguments = parser.parse_args()
    hasFaults = False
    for path in arguments.packages:
        try:
            package = Package(path)
            if arguments.text:
                lines = paragraphs(package, arguments.skip_contents)
            else:
                lines = faults(package)
                hasFaults = hasFaults or bool(lines)
        except (OSError, zipfile.BadZipFile) as error:
            lines = [str(error)]
            hasFaults = True
        for line in lines:
            print(f"{path}: {line}" if len(arguments.packages) > 1 else line)
    return 1 if hasFaults else 0


if __name__ == "__main__":
    sys.setrecursionlimit(20_000)
    sys.exit(main())
