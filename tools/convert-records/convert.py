# Gives records their classes (docs/data.md) wherever the facts of facts.py show which record it is.
#
#     tools/convert-records/convert.py SUBJECT FACTS.json...    converts the records of data/schemas/SUBJECT.lua
#
# The sources must not have changed since the facts were read. Format the code afterwards and build it: the compiler names the places where a record of
# unknown kind is passed on. Delete this folder once all subjects are converted.
import collections
import json
import os
import re
import subprocess
import sys

args = sys.argv[1:]
write = True
wanted = set(re.findall(r'^    (\w+) = \{', open('data/schemas/' + args[0] + '.lua').read(), re.M))
dump = '''local s = dofile "tools/schemas.lua" "data/schemas"; local out = {}
for tag, x in pairs(s) do out[#out + 1] = tag .. "|" .. (x.like or "") .. "|" .. table.concat(x.columns, " ") .. "|" ..
  (function() local t = {} for i, c in ipairs(x.columns) do t[i] = x.types[c] == "string" and "s" or "n" end return table.concat(t) end)() end
print(table.concat(out, "\\n"))'''
schemas = {}
for line in subprocess.run(['luajit', '-e', dump], capture_output=True, text=True).stdout.split('\n'):
    if '|' in line:
        tag, like, columns, types = line.split('|')
        schemas[tag] = dict(like=like or None, columns=columns.split(), types=dict(zip(columns.split(), types)))
subject = {}
for f in sorted(os.listdir('data/schemas')):
    for tag in re.findall(r'^    (\w+) = \{', open('data/schemas/' + f).read(), re.M): subject[tag] = f[:-4]

decls, flows, uses, queries = {}, [], {}, {}
for f in args[1:]:
    facts = json.load(open(f))
    for u, d in facts['decls'].items():
        mine = decls.setdefault(u, d)
        for at in d['at']:
            if at not in mine['at']: mine['at'].append(at)
        if d['kind'] == 'ret': mine['kind'] = 'ret'
    flows += facts['flows']
    for u in facts['uses']: uses[u[0], u[1], u[2]] = u
    queries.update(facts['queries'])

texts = {}
def text(file):
    if file not in texts: texts[file] = open(file, 'rb').read()
    return texts[file]

# ---- calls that name a tag
def split(s, start, end):
    """The ranges between commas of s[start:end], outside brackets and texts."""
    parts, depth, i, begin = [], 0, start, start
    while i < end:
        c = s[i:i + 1]
        if c == b'"':
            i += 1
            while s[i:i + 1] != b'"': i += 2 if s[i:i + 1] == b'\\' else 1
        elif c in b'([{' and c: depth += 1
        elif c in b')]}' and c: depth -= 1
        elif c == b',' and depth == 0: parts.append((begin, i)); begin = i + 1
        i += 1
    if s[begin:end].strip(): parts.append((begin, end))
    out = []
    for a, b in parts:
        while s[a:a + 1].isspace(): a += 1
        while s[b - 1:b].isspace(): b -= 1
        out.append((a, b))
    return out

class Left(Exception): pass
def fieldsOf(file, tag, a, b):
    s, fields = text(file), []
    if s[a:a + 1] != b'{': raise Left('fields in a variable')
    for x, y in split(s, a + 1, b - 1):
        pair = split(s, x + 1, y - 1)
        name = re.fullmatch(rb'"(\w+)"', s[pair[0][0]:pair[0][1]]) if s[x:x + 1] == b'{' and len(pair) == 2 else None
        if not name: raise Left('fields in a variable')
        name = name[1].decode()
        if name != 'dataId' and name not in schemas[tag]['types']: raise Left("a column of the server's own")
        fields.append((name, pair[1]))
    order = ['dataId'] + schemas[tag]['columns']
    return sorted(fields, key=lambda f: order.index(f[0]))

left = collections.Counter()
calls = {}
for key, (file, start, end, name, tag) in queries.items():
    if tag not in wanted or tag not in schemas: continue
    s = text(file)
    open_ = s.find(b'"' + tag.encode() + b'"', start, end)
    while open_ > start and s[open_:open_ + 1] != b'(': open_ -= 1
    # `open_` may be the bracket of a first argument such as RoomOf(city); go out to that of the call
    m = None
    for m in re.finditer(rb'\b' + name.encode() + rb'\(', s[start:end]): break
    if not m: continue
    open_ = start + m.end() - 1
    parts = split(s, open_ + 1, end - 1)
    try:
        if name in ('ChildrenOf',): raise Left(name)
        at = next((i for i, (a, b) in enumerate(parts) if s[a:b] == b'"' + tag.encode() + b'"'), None)
        if at is None: raise Left('the tag in a variable')
        rest = parts[at + 1:]
        fields = None
        if rest and name not in ('GetRecord', 'Find'):
            if len(rest) > 1 and name != 'FindRecordWhere': raise Left('more arguments')
            fields = fieldsOf(file, tag, *rest[0])
        calls[file, start, end] = (name, tag, open_, parts[:at], rest, fields)
    except Left as why: left[str(why)] += 1
byStart = {(f, s): t[1] for (f, s, e), t in calls.items()}

# ---- which kinds reach which declaration
slot = {f[1][1]: f[0] for f in flows if f[1] and f[1][0] == 'same'}
node = lambda u: slot.get(u, u)
inflow = collections.defaultdict(list)
for to, origin, why in flows:
    if not (origin and origin[0] == 'same') and why != 'address': inflow[node(to)].append(origin)
for u, d in decls.items():
    if d['kind'] == 'lambda':
        for file, start, end, name in d['at']:
            m = re.search(rb'(?:RowTimer|SendFilter) \w+\{\s*"(\w+)"(?:,\s*"\w+")*,\s*\[\]\([^)]*$', text(file)[max(0, start - 250):start])
            if m: inflow[node(u)] = [['given', m[1].decode()]]
            m = re.search(rb'FindRecordWhere\("(\w+)"[^;]*\[[^\]]*\]\($', text(file)[max(0, start - 250):start])
            if m and any(f == file and a < start < b for f, a, b in calls): inflow[node(u)] = [['given', m[1].decode()]]
def kindsOf(o, known):
    if o is None: return {'?'}
    if o[0] == 'null': return set()
    if o[0] in ('given', 'typed'): return {o[1]}
    if o[0] == 'tag':
        t = o[1]
        return {t} if byStart.get((o[3], o[2])) == t or t not in wanted else {'?'}
    if o[0] in ('decl', 'ret'): return known.get(node(o[1]), set()) if node(o[1]) in inflow else {'?'}
    return set().union(*(kindsOf(x, known) for x in o[1:]))
known, changed = collections.defaultdict(set), True
while changed:
    changed = False
    for n, origins in inflow.items():
        now = known[n].union(*(kindsOf(o, known) for o in origins))
        if now != known[n]: known[n], changed = now, True
def single(kinds):
    base = {schemas[k]['like'] or k if k in schemas else k for k in kinds}
    tag = next(iter(kinds if len(kinds) == 1 else base)) if len(base) == 1 else None
    return tag if tag in wanted else None
# A few unknown sources don't matter: the compiler then asks for As<record::x>().
def trusted(n):
    tag = single(known[n] - {'?'})
    sources = [single(kindsOf(o, known) - {'?'}) for o in inflow[n] if o is None or o[0] != 'null']
    return tag if tag and 2 * sum(x is None for x in sources) <= len(sources) else None
kindOfNode = {n: trusted(n) for n in list(known)}
# A parameter of a function that nobody calls here has the kind of the functions that it is passed to.
outflow = collections.defaultdict(set)
for to, o, why in flows:
    if o and o[0] == 'decl': outflow[node(o[1])].add(node(to))
for _ in range(5):
    for u in decls:
        n = node(u)
        if n not in inflow and decls[u]['kind'] == 'parm':
            kinds = {kindOfNode.get(x) for x in outflow[n]} - {None}
            if len(kinds) == 1: kindOfNode[n] = kinds.pop()
def kindOf(o):
    if o is None: return None
    if o[0] == 'typed': return o[1] if o[1] in wanted else None
    if o[0] == 'tag': return byStart.get((o[3], o[2]))
    if o[0] in ('decl', 'ret'): return kindOfNode.get(node(o[1]))
    kinds = {kindOf(x) for x in o[1:] if x and x[0] != 'null'}
    return kinds.pop() if len(kinds) == 1 else None

# ---- changes: (start, end, function that returns the new text)
edits = collections.defaultdict(list)
def render(file, a, b):
    out, at = b'', a
    for start, end, make in sorted((e for e in edits[file] if a <= e[0] and e[1] <= b), key=lambda e: (e[0], -e[1])):
        if start < at: continue
        if (start, end) == (a, b) and (a, b) in busy: continue
        busy.add((start, end)); new = make(); busy.discard((start, end))
        out += text(file)[at:start] + new; at = end
    return out + text(file)[at:b]
busy = set()
cpp = lambda column: b'new_' if column == 'new' else column.encode()
def designated(file, fields): return b'{' + b', '.join(b'.' + cpp(n) + b' = ' + render(file, *v) for n, v in fields) + b'}'

for (file, start, end), (name, tag, open_, before, rest, fields) in calls.items():
    def make(file=file, start=start, end=end, name=name, tag=tag, open_=open_, before=before, rest=rest, fields=fields):
        parts = [render(file, *p) for p in before]
        parts += [designated(file, fields)] + [render(file, *p) for p in rest[1:]] if fields is not None else [render(file, *p) for p in rest]
        return render(file, start, open_) + b'<record::' + tag.encode() + b'>(' + b', '.join(parts) + b')'
    edits[file].append((start, end, make))

done = collections.Counter()
for (file, start, end), (_, _, _, verb, field, dot, base) in uses.items():
    tag = kindOf(base)
    isOurs = tag or (base and single(kindsOf(base, known) - {'?'}))
    if not tag:
        reach = kindsOf(base, known) if base else {'?'}
        if reach & wanted: left['read of a record whose kind varies or is unknown'] += 1
        continue
    if field not in schemas[tag]['types']: left["a column of the server's own"] += 1; continue
    s = text(file)
    open_ = s.find(b'(', dot)
    parts = split(s, open_ + 1, end - 1)
    if s[dot - 2:dot] == b'->': dot -= 2
    arrow = re.match(rb'\s*(->|\.)', s[dot:end])
    if not arrow: left['odd call'] += 1; continue
    isText = schemas[tag]['types'][field] == 's'
    if verb in ('Int', 'Text') and isText == (verb == 'Text'):
        make = lambda arrow=arrow, field=field: arrow[0] + cpp(field) + b'()'
    elif verb in ('Set', 'Add') and len(parts) == 2:
        make = lambda file=file, arrow=arrow, field=field, verb=verb, v=parts[1]: arrow[0] + verb.encode() + b'({.' + cpp(field) + b' = ' + render(file, *v) + b'})'
    else: left[verb] += 1; continue
    done[verb] += 1
    edits[file].append((dot, end, make))

pattern = re.compile(rb'\b(?:dev::)?(RecordPtr|RecordList|Record|Row)\b')
def typed(tag):
    name = b'record::' + tag.encode()
    return lambda m: {b'RecordPtr': b'PtrTo<' + name + b'>', b'RecordList': b'PtrsTo<' + name + b'>'}.get(m[1], name)
specs = collections.defaultdict(dict)
# `Row *a = x, *b = y;`: the second one begins at its name, and belongs to the type before the first one.
spots = sorted((file, start, end, name, u) for u, d in decls.items() for file, start, end, name in d['at'])
ends = {}
for file, start, end, name, u in spots:
    if start == name or text(file)[start:start + 1] in b'*&':
        e = start
        while text(file)[e - 1:e] in (b' ', b'\n', b',', b'*', b'&'): e -= 1
        former = ends.get((file, e))
        if former is None: continue
        start = former
    ends[file, end] = start
    specs[file, start][name] = (end, kindOfNode.get(node(u)), u)
direct = {}
for to, o, why in flows:
    if why in ('init', 'range') and o: direct[node(to)] = o
for (file, start), names in specs.items():
    if not any(k for _, k, _ in names.values()): continue
    order = sorted(names)
    s, first = text(file), order[0]
    spec = s[start:first]
    def forKind(k, u, spec=spec):
        if not k: return spec
        o = direct.get(node(u))
        if o and decls[u]['kind'] == 'var' and o[0] == 'tag' and b'RecordList' not in spec and b'vector' not in spec: return pattern.sub(b'auto', spec, 1)
        return pattern.sub(typed(k), spec, 1)
    if not pattern.search(spec): continue
    edits[file].append((start, first, lambda forKind=forKind, n=names[first]: forKind(n[1], n[2])))
    if len({(forKind(names[n][1], names[n][2]), names[n][1]) for n in order}) > 1:
        for former, n in zip(order, order[1:]):
            edits[file].append((names[former][0], n, lambda forKind=forKind, n=names[n]: b'; ' + forKind(n[1], n[2])))
    done['declarations'] += len([n for n in order if names[n][1]])

changedFiles = 0
for file in sorted(edits):
    if not file.startswith(('src/', 'devserver/', 'tests/', 'tools/', 'bench/')): continue
    new = render(file, 0, len(text(file)))
    if new == text(file): continue
    changedFiles += 1
    needed = {subject[t.decode()] for t in re.findall(rb'record::(\w+)', new) if t.decode() in subject}
    lines = new.split(b'\n')
    for one in sorted(needed):
        line = b'#include "record/' + one.encode() + b'.h"'
        if line in lines: continue
        quoted = [i for i, l in enumerate(lines) if l.startswith(b'#include "')]
        own = os.path.splitext(os.path.basename(file))[0] + '.h'
        rest = [i for i in quoted if not lines[i].endswith(b'/' + own.encode() + b'"') or not file.endswith('.cpp')]
        pragma = next((i for i, l in enumerate(lines) if l.startswith(b'#pragma once')), -1)
        at = rest[0] if rest else (quoted[-1] + 1 if quoted else pragma + 1)
        lines[at:at] = [line] if rest else [b'', line] if quoted else [line, b'']
    if write: open(file, 'wb').write(b'\n'.join(lines))
print('files', changedFiles, 'queries', len(calls), dict(done))
print('left', dict(left))
