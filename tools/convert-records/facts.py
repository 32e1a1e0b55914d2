# Reads from the syntax tree where records come from, where they go, and which fields are read by name, for convert.py beside this file.
#
#     tools/convert-records/facts.py OUT.json SOURCE...
#
# Each SOURCE must be a file of build/test/compile_commands.json: best build/test/whole/<folder>/1.cpp, which contains a whole folder. Needs the Debian
# package python3-clang-19. One process takes about 6 s for each folder.
import json
import os
import re
import sys

from clang import cindex as ci

ci.Config.set_library_file('/usr/lib/llvm-19/lib/libclang-19.so.1')
K = ci.CursorKind
ROOT = os.getcwd() + '/'
FOLDERS = tuple(ROOT + f for f in ('src/', 'devserver/', 'tests/', 'tools/', 'bench/'))
PCH = {'base.dir': 'src/base/pch.h', 'app_views.dir': 'src/app/controls/pch.h', 'app_controls.dir': 'src/app/controls/pch.h',
       'test_support.dir': 'tests/support/pch.h'}
commands = {c['file']: c for c in json.load(open(ROOT + 'build/test/compile_commands.json'))}

def arguments(file):
    words, out, i = commands[file]['command'].split()[1:], [], 0
    while i < len(words):
        w = words[i]
        if w == '-Xclang': i += 2; continue
        if w == '-o': i += 2; continue
        if not (w.startswith(('-Xclang=', '-fsanitize', '-fno-sanitize')) or w in ('-c', '-Winvalid-pch', '-Werror', file)): out.append(w)
        i += 1
    for part, header in PCH.items():
        if part + '/cmake_pch' in commands[file]['command']: out += ['-include', ROOT + header]
    return out + ['-ferror-limit=0', '-w']

def recordish(type):
    return bool(re.search(r'\bRecord\b(?!\w)', type.get_canonical().spelling)) and 'function<' not in type.get_canonical().spelling \
        and 'map<' not in type.get_canonical().spelling and 'pair<' not in type.get_canonical().spelling

QUERIES = {'OneRecord', 'GetRecord', 'AllRecords', 'FindOne', 'FindOrThrow', 'Find', 'All', 'Add', 'DeleteAll', 'LatestRecord', 'FindRecordWhere', 'ChildrenOf'}
READS = {'Int', 'Text', 'Number', 'Set', 'Add', 'Get'}
SAME = {'operator->', 'operator*', 'get', 'front', 'back', 'operator[]', 'move', 'exchange', 'at', 'value', 'Self', 'as_const', 'begin', 'end', 'static_pointer_cast'}

texts = {}
def source(file):
    if file not in texts: texts[file] = open(file, 'rb').read()
    return texts[file]

def usr(c):
    c = c.canonical or c
    u = c.get_usr()
    if c.kind in (K.PARM_DECL, K.VAR_DECL) or not u:
        u = '%s@%s:%d' % (c.spelling, c.location.file.name.replace(ROOT, '') if c.location.file else '', c.location.offset)
    return u

def children(c): return list(c.get_children())
typedAs = re.compile(r'\brecord::(\w+)\b')
def peel(e):
    while e.kind in (K.UNEXPOSED_EXPR, K.PAREN_EXPR, K.CXX_STATIC_CAST_EXPR):
        inner = [x for x in children(e) if x.kind.is_expression()]
        if len(inner) != 1: break
        e = inner[0]
    return e

def literal(e):
    for _ in range(10):
        if e.kind == K.STRING_LITERAL: return e.spelling[1:-1]
        if e.kind == K.CALL_EXPR and not (e.referenced is not None and e.referenced.kind == K.CONSTRUCTOR): return None
        if e.kind not in (K.UNEXPOSED_EXPR, K.PAREN_EXPR, K.CALL_EXPR): return None
        inner = [x for x in children(e) if x.kind.is_expression()]
        if not inner: return None
        e = inner[0]

def origin(e):
    """What the expression's record is: ["tag", t], ["decl", usr], ["ret", usr], ["null"], ["any", ...] or None."""
    e = peel(e)
    if e.kind in (K.CXX_NULL_PTR_LITERAL_EXPR,): return ['null']
    if e.kind == K.INIT_LIST_EXPR:
        inner = children(e)
        return ['null'] if not inner else ['any'] + [origin(x) for x in inner]
    if e.kind == K.DECL_REF_EXPR or e.kind == K.MEMBER_REF_EXPR:
        r = e.referenced
        return ['decl', usr(r)] if r is not None and r.kind in (K.VAR_DECL, K.PARM_DECL, K.FIELD_DECL) else None
    if e.kind in (K.UNARY_OPERATOR,): return origin(children(e)[0])
    if e.kind == K.CONDITIONAL_OPERATOR:
        a, b = children(e)[1:3]
        return ['any', origin(a), origin(b)]
    if e.kind == K.CALL_EXPR:
        r, inner = e.referenced, children(e)
        if r is None: return None
        name = r.spelling
        args = list(e.get_arguments())
        if r.kind == K.CONSTRUCTOR or name in ('RecordPtr', 'PtrTo'):
            return ['null'] if not args else origin(args[0]) if len(args) == 1 else None
        if name in SAME:
            base = inner[0] if inner else None
            if name in ('move', 'exchange', 'as_const', 'static_pointer_cast'): base = args[0] if args else None
            elif name == 'operator*' or name == 'operator->' or name == 'operator[]': base = args[0] if args else base
            else:
                member = peel(inner[0])
                base = children(member)[0] if member.kind == K.MEMBER_REF_EXPR and children(member) else None
            return origin(base) if base is not None else None
        if name in QUERIES:
            for a in args[:2]:
                t = literal(a)
                if t: return ['tag', t, e.extent.start.offset, e.location.file.name.replace(ROOT, '')]
            return None
        return ['ret', usr(r)]
    return None

facts = {'decls': {}, 'flows': [], 'uses': [], 'queries': {}}
seen, fed = set(), set()
def lambdaIn(e):
    for _ in range(6):
        if e.kind == K.LAMBDA_EXPR: return e
        inner = children(e)
        if len(inner) != 1: return None
        e = inner[0]

def place(c): return [c.location.file.name.replace(ROOT, ''), c.extent.start.offset, c.extent.end.offset]

def noteDecl(c, kind):
    u = usr(c) if kind != 'ret' else usr(c)
    if u in facts['decls'] and kind != 'ret': return u
    where = facts['decls'].setdefault(u, {'kind': kind, 'name': c.spelling, 'at': []})
    spot = place(c) + [c.location.offset]
    if spot not in where['at']: where['at'].append(spot)
    return u

def flow(to, e, why): facts['flows'].append([to, origin(e) if e is not None else None, why])

def visit(c, function):
    k = c.kind
    if k in (K.FUNCTION_DECL, K.CXX_METHOD, K.FUNCTION_TEMPLATE, K.CONSTRUCTOR):
        if k != K.CONSTRUCTOR and recordish(c.result_type): noteDecl(c, 'ret')
        for p in c.get_arguments():
            if recordish(p.type):
                u = usr(p)
                facts['decls'].setdefault(u, {'kind': 'parm', 'name': p.spelling, 'at': []})
                spot = place(p) + [p.location.offset]
                if spot not in facts['decls'][u]['at']: facts['decls'][u]['at'].append(spot)
                # all declarations of a function share their parameters
                i = [usr(x) for x in c.get_arguments()].index(u)
                facts['flows'].append(['parm %s %d' % (usr(c), i), ['same', u], 'parm'])
        function = c
    elif k == K.LAMBDA_EXPR:
        for p in children(c):
            if p.kind == K.PARM_DECL and recordish(p.type):
                noteDecl(p, 'lambda')
                if usr(p) not in fed: flow(usr(p), None, 'lambda')
        function = None
    elif k == K.VAR_DECL and recordish(c.type):
        u = noteDecl(c, 'var')
        init = [x for x in children(c) if x.kind.is_expression()]
        if init: flow(u, init[-1], 'init')
    elif k == K.FIELD_DECL and recordish(c.type): noteDecl(c, 'field')
    elif k == K.CXX_FOR_RANGE_STMT:
        inner = children(c)
        var = next((x for x in inner if x.kind == K.VAR_DECL), None)
        rng = next((x for x in inner if x.kind.is_expression()), None)
        if var is not None and recordish(var.type):
            noteDecl(var, 'var'); flow(usr(var), rng, 'range')
        for x in inner:
            if x is not var: visit(x, function)
        return
    elif k == K.RETURN_STMT and function is not None:
        inner = children(c)
        if inner and function.kind != K.CONSTRUCTOR and recordish(function.result_type): flow(usr(function), inner[0], 'return')
    elif k == K.BINARY_OPERATOR:
        a, b = children(c)[:2]
        if recordish(a.type) and c.spelling in ('', '='):
            o = origin(a)
            if o and o[0] == 'decl': flow(o[1], b, 'assign')
    elif k == K.CALL_EXPR:
        r, args = c.referenced, list(c.get_arguments())
        if r is not None:
            name = r.spelling
            if name == 'operator=' and len(args) == 2 and recordish(args[0].type):
                o = origin(args[0])
                if o and o[0] == 'decl': flow(o[1], args[1], 'assign')
            for a in args:  # a lambda that an algorithm calls with the elements of its other argument
                l = lambdaIn(a)
                others = [x for x in args if x is not a and lambdaIn(x) is None and recordish(x.type)] if l is not None else []
                if others and r.location.file is not None and not r.location.file.name.startswith(FOLDERS):
                    for p in children(l):
                        if p.kind == K.PARM_DECL and recordish(p.type):
                            fed.add(usr(p))
                            for o in others: flow(usr(p), o, 'algorithm')
            inner = children(c)
            member = peel(inner[0]) if inner else None
            base = children(member)[0] if member is not None and member.kind == K.MEMBER_REF_EXPR and children(member) else None
            if name in ('push_back', 'emplace_back', 'insert') and base is not None and recordish(base.type) and args:
                o = origin(base)
                if o and o[0] == 'decl': flow(o[1], args[-1], 'push')
            typed = typedAs.search(base.type.get_canonical().spelling) if name in READS and base is not None else None
            if typed and args and literal(args[0]) is not None:
                facts['uses'].append(place(c) + [name, literal(args[0]), base.extent.end.offset, ['typed', typed[1]]])
            elif name in READS and args and base is not None and re.search(r'\b(Record|Placed)\b', base.type.get_canonical().spelling):
                field = literal(args[0])
                if field is not None:
                    facts['uses'].append(place(c) + [name, field, base.extent.end.offset, origin(base)])
            if name in QUERIES:
                t = next((literal(a) for a in args[:2] if literal(a)), None)
                if t and recordish(c.type) or t and name == 'DeleteAll': facts['queries']['%s:%d' % tuple(place(c)[:2])] = place(c) + [name, t]
            params = list(r.get_arguments()) if r.kind in (K.FUNCTION_DECL, K.CXX_METHOD, K.CONSTRUCTOR) else []
            if r.location.file is not None and r.location.file.name.startswith(FOLDERS):
                for i, (p, a) in enumerate(zip(params, args)):
                    if recordish(p.type): flow('parm %s %d' % (usr(r), i), a, 'call')
        if c.referenced is not None:
            for x in children(c)[1:] if children(c) and peel(children(c)[0]).kind in (K.DECL_REF_EXPR, K.MEMBER_REF_EXPR) and name not in SAME else children(c):
                visit(x, function)
            if children(c) and peel(children(c)[0]).kind == K.MEMBER_REF_EXPR:
                for x in children(peel(children(c)[0])): visit(x, function)
            return
    elif k == K.DECL_REF_EXPR and c.referenced is not None and c.referenced.kind in (K.FUNCTION_DECL, K.CXX_METHOD):
        for i, p in enumerate(c.referenced.get_arguments()):
            if recordish(p.type): facts['flows'].append(['parm %s %d' % (usr(c.referenced), i), None, 'address'])
    for x in children(c): visit(x, function)

def top(c):
    for x in children(c):
        f = x.location.file
        if f is None or not f.name.startswith(FOLDERS): continue
        if x.kind in (K.NAMESPACE, K.LINKAGE_SPEC): top(x); continue
        key = (f.name, x.extent.start.offset, x.kind, x.spelling)
        if key in seen: continue
        seen.add(key)
        visit(x, None)

index = ci.Index.create()
for file in sys.argv[2:]:
    tu = index.parse(file, args=arguments(file))
    bad = [d for d in tu.diagnostics if d.severity >= 3]
    if bad: print(file, len(bad), bad[0], file=sys.stderr)
    top(tu.cursor)
json.dump(facts, open(sys.argv[1], 'w'))
