/*
 * Checks how HTML becomes a title and a list of blocks, for ordinary, broken and very long pages.
 * The local read() flattens a page into one string, so a single comparison covers the kind, text,
 * link and order of all blocks.
 */
#include "platform/web/WebPage.h"

#include <gtest/gtest.h>

using platform::WebPage;

namespace {

/// The title in brackets, and each block on a line of its own: "# a heading", "* an item".
std::string read(std::string_view html) {
    const WebPage page = WebPage::read(html);
    std::string all = page.title.empty() ? "" : "[" + page.title + "]";
    for (const auto& [kind, text, link] : page.blocks) {
        const char* const mark = kind == WebPage::Block::Kind::heading ? "# "
                                 : kind == WebPage::Block::Kind::item  ? "* "
                                                                       : "";
        // The brackets around the mark and text make a string first, as two plain literals can't
        // be added. A title "A page" and a block "Text" give "[A page]|Text".
        all += (all.empty() ? "" : "|") + (mark + text) + (link.empty() ? "" : "(" + link + ")");
    }
    return all;
}

} // namespace

TEST(WebPageTest, ReadsWhatThereIsToRead) {
    // A single break stays within its block as a new line, two in a row begin another block, and
    // one at the end leaves nothing. Cells share a block, while rows don't.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"<html><head><title> A\n page </title></head><body>Text</body></html>", "[A page]|Text"},
        {"<H2 class='x'>Head</H2>one <b>two</b>\n\t three<p>four<div>five</div>six",
         "# Head|one two three|four|five|six"},
        {"<ul><li>a</li> <li><p>b</p></li></ul>c", "* a|* b|c"},
        {"a<br>b <br/> c<br><br>d<br>", "a\nb\nc|d"},
        {"<tr><td>a</td><td>b</td></tr><tr><td>c</td></tr>", "a b|c"},
        {"a<script>if (1 </2) '<p>b</p>' </SCRIPT><style>c</style>d<!-- <p>e --> f", "ad f"},
        {"&lt;p&gt; &amp;amp; &uuml;&Ntilde;&nbsp;&euro;&#8364;&#x20ac;", "<p> &amp; üÑ\u00a0€€€"},
        {"Größe: 値段 и ñ", "Größe: 値段 и ñ"},
        {"<a title='1 > 0' href=\"x\">link</a><p><a>a</a><a href>b</a>", "link(x)|ab"},
        // What is no markup is text.
        {"1 < 2 & 3 &none; &", "1 < 2 & 3 &none; &"},
        // What is no character is nothing.
        {"a&#0;&#xD800;&#99999999;&#x;b", "ab"},
        // What never ends.
        {"a<p title='b", "a"},
        {"a<!-- b", "a"},
        {"a<script>b</scrip", "a"},
        {"a<", "a<"},
        {"", ""},
    };
    for (const auto& [html, text] : cases)
        EXPECT_EQ(read(html), text) << html;
}

TEST(WebPageTest, ReadsPagesThatCloseNothing) {
    std::string html, text;
    // Neither tag is ever closed, yet each item has to end where the next begins.
    for (int item = 0; item < 2000; ++item) {
        html += "<li><b>a";
        text += item == 0 ? "* a" : "|* a";
    }
    EXPECT_EQ(read(html), text);
}

/// It would take a minute.
TEST(WebPageTest, EndsWhereAPageWasMadeToTakeLong) {
    // None of the ends matches an open tag. Comparing each with all that are open would take 3.6
    // billion steps.
    std::string html = "a<p>";
    for (int depth = 0; depth < 60'000; ++depth)
        html += "<b>";
    for (int end = 0; end < 60'000; ++end)
        html += "</i>";
    // The last "b" is missing from what is expected: reading stops early and keeps what it had.
    EXPECT_EQ(read(html + "b"), "a");
}
